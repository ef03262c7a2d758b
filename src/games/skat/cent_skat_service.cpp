#include "games/skat/cent_skat_service.h"

#include <algorithm>

#include "games/skat/cent_skat_popup.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "meta_ui/home/table_item.h"
#include "shell/texts/text_format.h"

namespace skat {

using shared::TableGroupIds;

int CentSkatService::GetCentSkatUnlockLevel() const {
  return tableGroupProvider->GetTableGroupUnlockLevel(TableGroupIds::CentSkat);
}

bool CentSkatService::HasTables() const {
  return std::ranges::any_of(tableGroupProvider->GetTableGroupDefinition(TableGroupIds::CentSkat).GetTables(),
                             [this](const auto& table) { return meta_ui::CanShowTable(table, *l10n); });
}

bool CentSkatService::IsUnlocked() const {
  const auto* profile = playerProfileService->MyPublicProfile();
  return profile && profile->Level >= GetCentSkatUnlockLevel();
}

void CentSkatService::OpenCentSkatPopup(const std::string& referrer) const {
  if (!HasTables())
    return messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("Generic.ComingSoon")});
  if (!IsUnlocked()) {
    return messageBus->Publish(interfaces::BlimpMessages::Show{
        {}, l10n->GetText("Generic.PlayerLevelUnlock", {std::to_string(GetCentSkatUnlockLevel())})});
  }
  uiSystem->Open(skatUiCatalog->CentSkatTableSelectionPopup, interfaces::UiCanvasList::Popups,
                 CentSkatTableSelectionPopupUiData{{}, TableGroupIds::CentSkat, referrer});
}

void CentSkatButtonWidget::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { centSkatService->OpenCentSkatPopup("HomeScreenBottomBar"); });
}

void SkatHomeScreenTileCentSkat::OnFirstFrame() {
  TileButton->Clicked.Subscribe(*this, [this] { centSkatService->OpenCentSkatPopup("FeatureTile"); });
}

void SkatHomeScreenTileCentSkat::OnEnabled() {
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(*this,
                                                                                   [this](const auto&) { Refresh(); });
  Refresh();
}

void SkatHomeScreenTileCentSkat::Refresh() {
  const bool isUnlocked = centSkatService->IsUnlocked();
  Lock->SetActive(!isUnlocked);
  if (isUnlocked) return l10n->SetText(CopyText.Get(), "HomeScreen.Tiles.CentSkat");
  l10n->SetText(CopyText.Get(), "Generic.UnlockLevel",
                {shell::GetFormattedNumber(centSkatService->GetCentSkatUnlockLevel())});
}

void SkatInboxDeepLinkService::TriggerGameSpecificDeepLink(const std::string& deepLink) {
  if (deepLink != shared::InboxDeepLinks::PlayCentSkat)
    return InboxDeepLinkService::TriggerGameSpecificDeepLink(deepLink);
  CloseInboxScreen();
  centSkatService->OpenCentSkatPopup(UiScreenReferrer);
}

}  // namespace skat
