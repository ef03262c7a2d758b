#include "match/screen/seat_presenter.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace match {

void SeatPresenter::OnLoaded() {
  OpenPlayerInfoButton->Clicked.Subscribe(*this, [this] { OnOpenPlayerInfoButton(); });
  GameplayTimerWidget->ShowTimerText(false);
  GameplayTimerWidget->HalfTimePassed = [this] { OnHalfTimePassed(); };
}

void SeatPresenter::Reset(const shared::PublicProfile* publicProfile) {
  untilReset.EndWork();
  OpenPlayerInfoButton->SetInteractable(false);
  EndTurn();
  Animator->SetBool("IsAway", false);
  if (publicProfile) RefreshPublicProfile(*publicProfile);
  Animator->SetBool("PlayerFound", publicProfile != nullptr);
}

void SeatPresenter::TakeSeat(const PlayerInfoData& player) {
  untilReset.EndWork();
  playerIndex = player.PlayerIndex;
  uid = player.PlayerId;
  playerStatus = rules::CoreGamePlayerStatus::Unknown;
  Animator->SetBool("PlayerFound", true);
  Animator->SetBool("IsAway", false);
  RefreshPublicProfile(player.PublicProfile);
  EndTurn();
  RefreshPlayerStatus(player.PlayerStatus);
  messageBus->Subscribe<CoreGameMessages::RefreshPlayerStatus>(WhileSeated(), [this](const auto& message) {
    if (message.PlayerIndex == playerIndex) RefreshPlayerStatus(message.PlayerStatus);
  });
  messageBus->Subscribe<CoreGameMessages::GameOver>(WhileSeated(), [this](const auto&) { EndTurn(); });
}

void SeatPresenter::RefreshPublicProfile(const shared::PublicProfile& publicProfile) {
  // An agent has no profile to open, so its picture must not react to the finger.
  OpenPlayerInfoButton->SetInteractable(publicProfile.IsHuman && OpensProfiles());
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

void SeatPresenter::StartTurn(base::TimePoint start, base::TimePoint end) {
  GameplayTimerWidget->SetTimestamps(start, end);
  ShowActiveTurn(true);
}

void SeatPresenter::EndTurn() {
  GameplayTimerWidget->Stop();
  ShowActiveTurn(false);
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
  interfaces::PlayerProfilePopupUiData data;
  data.Uid = uid;
  data.OpenInViewMode = true;
  uiSystem->Open(uiCatalog->PlayerProfilePopup, interfaces::UiCanvasList::Popups, std::move(data));
}

}  // namespace match
