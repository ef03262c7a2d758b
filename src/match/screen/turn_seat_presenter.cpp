#include "match/screen/turn_seat_presenter.h"

#include "match/gameplay/match_messages.h"

namespace match {

void TurnSeatPresenter::TakeSeat(int seat, const MatchModel& matchModel) {
  playerIndex = seat;
  lastActivateStep = 0;
  userId = matchModel.Match.PlayerOrder.at(static_cast<std::size_t>(seat));
  const auto profile = matchModel.PublicProfiles.find(userId);
  SeatPresenter::TakeSeat(userId,
                          profile == matchModel.PublicProfiles.end() ? shared::PublicProfile{} : profile->second);
  GameplayTimerWidget->EnableAlertSound(false);
  GameplayTimerWidget->HalfTimePassed = [this] {
    messageBus->PublishOnMainThread(CoreGameMessages::TimerHalftime{.PlayerIndex = playerIndex});
  };
  RefreshStatus(matchModel);
  messageBus->Subscribe<CoreGameMessages::GameOver>(WhileSeated(),
                                                    [this](const auto&) { GameplayTimerWidget->Stop(); });
}

void TurnSeatPresenter::RefreshStatus(const MatchModel& matchModel) {
  const auto& statuses = matchModel.Match.GameStatus.PlayerStatus;
  const auto status = statuses.find(userId);
  if (status != statuses.end()) RefreshPlayerStatus(static_cast<rules::CoreGamePlayerStatus>(status->second));
}

void TurnSeatPresenter::ShowTurn(int stepIndex, const Turn& turn) {
  if (lastActivateStep >= stepIndex && !turn.IsSomebodyElses) return;
  lastActivateStep = stepIndex;
  if (turn.IsOn) {
    GameplayTimerWidget->SetTimestamps(turn.Start, turn.End);
    GameplayTimerWidget->EnableAlertSound(turn.HasAlert);
  } else {
    GameplayTimerWidget->Stop();
  }
  ShowActiveTurn(turn.IsOn);
}

void TurnSeatPresenter::ForeseeTurn(int stepIndex, int milliseconds) {
  lastActivateStep = stepIndex + 1;
  const base::TimePoint now = serverClock->UtcServer();
  GameplayTimerWidget->SetTimestamps(now, now + std::chrono::milliseconds{milliseconds});
  ShowActiveTurn(true);
}

}  // namespace match
