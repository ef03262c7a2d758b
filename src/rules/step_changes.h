#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "rules/core_game.h"

namespace rules {

// One change of the client's model inside a step, for games that send their model, with the moves that led to it.
struct StepChange {
  std::vector<std::uint8_t> Patch;
  // The MD5 digest of the text that the patch applies to; empty when the service sends none.
  std::vector<std::uint8_t> Hash;
  base::TimePoint LastApplied = base::NoTime;
  base::TimePoint Timeout = base::NoTime;
  base::TimePoint Next = base::NoTime;
  std::vector<std::pair<SimPlayer, SimAction>> Moves;
};

// Returns one change per move, or a single one for several seats that act at once. Throws if the lists of the step
// don't fit together.
std::vector<StepChange> ReadChanges(const CoreGameStep& step);

}  // namespace rules
