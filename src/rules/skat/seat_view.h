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
  // Until then the player's app still sends his move.
  base::TimePoint Next = base::NoTime;
  // What the player after him will have.
  int NextTimeoutMs = 0;
};

// What the latest move did and who is on the move now, for one seat. Before each move the host calls `SetLastPhase`.
std::vector<rules::GameServerMessage> MessagesForSeat(const SimSkatState& state, int seat,
                                                      const std::vector<std::string>& playerOrder,
                                                      const TurnTimes& times);

// Where the round stands, with the totals of the match.
SkatCoreGameScoreInfo ScoreInfoOf(const SimSkatState& state);

}  // namespace skat
