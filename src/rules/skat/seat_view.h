#pragma once

#include <string>
#include <vector>

#include "base/time.h"
#include "rules/skat/messages.h"
#include "rules/skat/state.h"

// What the host of a match tells each seat, without the cards that it may not see.
namespace skat {

// The turn that begins now.
struct TurnTimes {
  base::TimePoint LastApplied = base::NoTime;
  base::TimePoint Timeout = base::NoTime;
  // The player's app may still send his move until then.
  base::TimePoint Next = base::NoTime;
  // The time that the player after him will have.
  int NextTimeoutMs = 0;
};

// The messages that tell one seat what the latest move did, and who is on the move now. The host must call
// `SetLastPhase()` before each move.
std::vector<rules::GameServerMessage> MessagesForSeat(const SimSkatState& state, int seat,
                                                      const std::vector<std::string>& playerOrder,
                                                      const TurnTimes& times);

// The scores of the current round, with the totals of the match.
SkatCoreGameScoreInfo ScoreInfoOf(const SimSkatState& state);

}  // namespace skat
