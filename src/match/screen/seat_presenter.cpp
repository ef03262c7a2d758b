#include "match/screen/seat_presenter.h"

#include "interfaces/ui_canvas_list.h"

namespace match {

void SeatPresenter::OnLoaded() {
  OpenPlayerInfoButton->Clicked.Subscribe(*this, [this] { OnOpenPlayerInfoButton(); });
  GameplayTimerWidget->ShowTimerText(false);
}

void SeatPresenter::Reset(const shared::PublicProfile* publicProfile) {
  untilReset.EndWork();
  OpenPlayerInfoButton->SetInteractable(false);
  GameplayTimerWidget->Stop();
  ShowActiveTurn(false);
  if (publicProfile) RefreshPublicProfile(*publicProfile);
  Animator->SetBool("PlayerFound", publicProfile != nullptr);
}

void SeatPresenter::TakeSeat(const std::string& userId, const shared::PublicProfile& publicProfile) {
  untilReset.EndWork();
  uid = userId;
  playerStatus = rules::CoreGamePlayerStatus::Unknown;
  Animator->SetBool("PlayerFound", true);
  Animator->SetBool("IsAway", false);
  RefreshPublicProfile(publicProfile);
  ShowActiveTurn(false);
}

void SeatPresenter::RefreshPublicProfile(const shared::PublicProfile& publicProfile) {
  isHuman = publicProfile.IsHuman;
  OpenPlayerInfoButton->SetInteractable(OpensProfiles());
  AvatarWidget->SetAvatar(publicProfile.Avatar, publicProfile.Level, publicProfile.Region);
  PlayerNameText->SetText(publicProfile.PlayerName);
}

void SeatPresenter::RefreshPlayerStatus(rules::CoreGamePlayerStatus status) {
  if (status == playerStatus) return;
  playerStatus = status;
  Animator->SetBool("IsAway", status == rules::CoreGamePlayerStatus::HumanUnresponsive);
  if (status == rules::CoreGamePlayerStatus::HumanReplacedByAgent) {
    RefreshPublicProfile(playerProfileService->CreateBotPublicProfile(uid));
  }
}

void SeatPresenter::ShowActiveTurn(bool isActive) {
  if (isActive && isActiveTurn) {
    Animator->SetTrigger("MyTurnAgain");
  } else if (isActive != isActiveTurn) {
    Animator->SetBool("MyTurn", isActive);
  }
  isActiveTurn = isActive;
}

void SeatPresenter::OnOpenPlayerInfoButton() {
  if (!isHuman) return;
  interfaces::PlayerProfilePopupUiData data;
  data.Uid = uid;
  data.OpenInViewMode = true;
  uiSystem->Open(uiCatalog->PlayerProfilePopup, interfaces::UiCanvasList::Popups, std::move(data));
}

}  // namespace match
