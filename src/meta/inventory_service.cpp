#include "meta/inventory_service.h"

#include "backend/firebase/firebase_settings.h"
#include "interfaces/ui_canvas_list.h"
#include "shared/firebase/document_record.h"
#include "shell/screens/popups.h"

namespace meta {

base::Task<> InventoryService::InventoryStartListen() {
  const std::string path = shared::InventoryConstants::GetInventoryDocumentPath(firebaseSettings->RootDocumentPath,
                                                                                firebaseService->GetCurrentUserId());
  co_await listener.StartListenAsync(firebaseService->Firestore().Document(path),
                                     [this](const platform::DocumentSnapshot& document) { OnSnapshot(document); });
}

void InventoryService::OnSnapshot(const platform::DocumentSnapshot& document) {
  if (!document.Exists()) return;
  inventory = shared::FromDocument<shared::ItemContainer>(document.ToDictionary()).Items;
  messageBus->PublishOnMainThread(interfaces::InventoryMessages::Updated{});
}

void InventoryService::ShowOutOfCurrencyPopup(const shared::Item& missingItem) {
  shell::AlertPopupUiData alert;
  alert.HeaderText = l10n->GetText("NotEnoughCurrencyPopup.Header." + missingItem.Id);
  alert.MessageText = l10n->GetText("NotEnoughCurrencyPopup.Copy." + missingItem.Id);
  uiSystem->Open(uiCatalog->AlertPopup, interfaces::UiCanvasList::Popups, std::move(alert));
}

}  // namespace meta
