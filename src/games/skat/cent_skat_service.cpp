#include "games/skat/cent_skat_service.h"

#include "engine/views/attributes.h"
#include "games/skat/cent_skat_popup.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"

namespace skat {

using shared::TableGroupIds;

int CentSkatService::GetCentSkatUnlockLevel() const {
  return tableGroupProvider->GetTableGroupUnlockLevel(TableGroupIds::CentSkat);
}

void CentSkatService::OpenCentSkatPopup(const std::string& referrer) const {
  const int unlockLevel = GetCentSkatUnlockLevel();
  if (playerProfileService->MyPublicProfile()->Level < unlockLevel) {
    return messageBus->Publish(
        interfaces::BlimpMessages::Show{{}, l10n->GetText("Generic.PlayerLevelUnlock", {std::to_string(unlockLevel)})});
  }
  uiSystem->Open(skatUiCatalog->CentSkatTableSelectionPopup, interfaces::UiCanvasList::Popups,
                 CentSkatTableSelectionPopupUiData{{}, TableGroupIds::CentSkat, referrer});
}

void CentSkatButtonWidget::Configure(engine::Attributes& attributes) {
  referrer = attributes.Text("referrer");
}

void CentSkatButtonWidget::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { centSkatService->OpenCentSkatPopup(referrer); });
}

void SkatInboxDeepLinkService::TriggerGameSpecificDeepLink(const std::string& deepLink) {
  if (deepLink != shared::InboxDeepLinks::PlayCentSkat) return;
  CloseInboxScreen();
  centSkatService->OpenCentSkatPopup(UiScreenReferrer);
}

}  // namespace skat
