#include "meta/inventory_service.h"

#include <limits>

#include "backend/firebase/firebase_settings.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"
#include "shared/firebase/document_record.h"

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
  const auto pack = FindOfferFor(missingItem);
  if (!pack) {
    uiSystem->Open(uiCatalog->NotEnoughCurrencyPopup, interfaces::UiCanvasList::Popups,
                   interfaces::NotEnoughCurrencyPopupUiData{{}, missingItem});
    return;
  }
  uiSystem->Open(uiCatalog->NotEnoughCurrencyWithOfferPopup, interfaces::UiCanvasList::Popups,
                 interfaces::NotEnoughCurrencyWithOfferPopupUiData{{{}, missingItem}, *pack});
}

std::optional<shared::RunningOfferPack> InventoryService::FindOfferFor(const shared::Item& missingItem) const {
  std::optional<shared::RunningOfferPack> best;
  int leastSurplus = std::numeric_limits<int>::max();
  for (const auto& pack : offersService->GetRunningOfferPacksBySpot(shared::OfferSpotNames::OutOfCurrency)) {
    const auto scaled = ecoScalingService->GetScaledPackDefinition(pack.PackageId);
    const int credited = scaled ? shared::ItemListExtensions::GetAmount(scaled->CreditItems, missingItem.Id) : 0;
    if (credited <= 0) continue;
    // One that gives too little is better than none.
    if (!best) best = pack;
    const int surplus = credited - missingItem.Amount;
    if (surplus < 0 || surplus >= leastSurplus) continue;
    leastSurplus = surplus;
    best = pack;
  }
  return best;
}

}  // namespace meta
