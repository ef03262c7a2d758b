#include "match/screen/turn_seat_presenter.h"

#include "match/gameplay/table_setup.h"

namespace match {

void TurnSeatPresenter::TakeSeat(int seat, const MatchModel& matchModel) {
  lastActivateStep = 0;
  SeatPresenter::TakeSeat(GetPlayer(matchModel, seat));
}

void TurnSeatPresenter::OnHalfTimePassed() {
  messageBus->Publish(CoreGameMessages::TimerHalftime{.PlayerIndex = GetSeat()});
}

void TurnSeatPresenter::ShowTurn(int stepIndex, const Turn& turn) {
  // A turn that was started early learns only now whether it has an alarm.
  if (turn.IsOn) EnableAlarm(turn.HasAlert);
  if (lastActivateStep >= stepIndex && !turn.IsSomebodyElses) return;
  lastActivateStep = stepIndex;
  if (!turn.IsOn) return EndTurn();
  StartTurn(turn.Start, turn.End);
}

void TurnSeatPresenter::ForeseeTurn(int stepIndex, int milliseconds) {
  lastActivateStep = stepIndex + 1;
  const base::TimePoint now = serverClock->UtcServer();
  StartTurn(now, now + std::chrono::milliseconds{milliseconds});
}

}  // namespace match
