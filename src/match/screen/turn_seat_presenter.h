#pragma once

#include "base/clock.h"
#include "match/connection/match_model.h"
#include "match/screen/seat_presenter.h"

namespace match {

// A seat at a table where each step says whose turn it is. The next player's time begins to run before the service has
// confirmed it.
class TurnSeatPresenter : public SeatPresenter {
 protected:
  struct Turn {
    bool IsOn = false;
    // While it is nobody's turn, a turn that was started early stays on.
    bool IsSomebodyElses = false;
    base::TimePoint Start = base::NoTime;
    base::TimePoint End = base::NoTime;
    bool HasAlert = false;
  };

  void TakeSeat(int seat, const MatchModel& matchModel);
  void ShowTurn(int stepIndex, const Turn& turn);
  // Starts the turn that follows the answer to this step, before the service confirms it.
  void ForeseeTurn(int stepIndex, int milliseconds);

 private:
  void OnHalfTimePassed() override;

  // The last step that started or ended a turn here. A turn that was started early counts as part of the next step.
  int lastActivateStep = 0;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(TurnSeatPresenter, (SeatPresenter), (), (), ())
};

}  // namespace match
