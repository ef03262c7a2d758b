#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "rules/core_game.h"

namespace rules {

// One change of the client's model inside a step, for games that send their model, with the moves that led to it.
struct StepChange {
  std::vector<std::uint8_t> Patch;
  // Of the text that the patch applies to; empty when the service sends none.
  std::vector<std::uint8_t> Hash;
  base::TimePoint LastApplied = base::NoTime;
  base::TimePoint Timeout = base::NoTime;
  base::TimePoint Next = base::NoTime;
  std::vector<std::pair<SimPlayer, SimAction>> Moves;
};

// A seat's moves change the model one by one; several seats that act at once change it together. A step whose lists do
// not belong together is refused with an error.
std::vector<StepChange> ReadChanges(const CoreGameStep& step);

}  // namespace rules
