#include "match/screen/player_result_widget.h"

#include "engine/views/attributes.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace match {

void PlayerResultWidget::Configure(engine::Attributes& attributes) {
  enableOpenPlayerDetails = attributes.Flag("details", enableOpenPlayerDetails);
}

void PlayerResultWidget::OnFirstFrame() {
  OpenDetailsButton->Clicked.Subscribe(*this, [this] { OnOpenDetailsButton(); });
}

void PlayerResultWidget::Init(const std::string& userId, const shared::PublicProfile& publicProfile,
                              bool showWinnerBadge, bool showLooserBadge) {
  uid = userId;
  OpenDetailsButton->SetInteractable(enableOpenPlayerDetails && publicProfile.IsHuman);
  AvatarWidget->SetAvatar(publicProfile.Avatar, publicProfile.Level, publicProfile.Region);
  if (WinnerBadge) WinnerBadge->SetActive(showWinnerBadge);
  if (LooserBadge) LooserBadge->SetActive(showLooserBadge);
  if (PlayerNameText) PlayerNameText->SetText(publicProfile.PlayerName);
  const std::string& club = publicProfile.ClubInfo.ClubName;
  if (ClubNameText) ClubNameText->SetText(club.empty() ? l10n->GetText("Clubs.NoClub") : club);
}

void PlayerResultWidget::OnOpenDetailsButton() {
  interfaces::PlayerProfilePopupUiData data;
  data.Uid = uid;
  data.OpenInViewMode = true;
  uiSystem->Open(uiCatalog->PlayerProfilePopup, interfaces::UiCanvasList::ForegroundPopups, std::move(data));
}

}  // namespace match
