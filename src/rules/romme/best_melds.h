#pragma once

#include <vector>

#include "rules/romme/cards.h"

namespace romme {

// The melds that are worth most together, with one card of the hand left for the discard. Fast enough to ask for every
// hand of a match that machines play.
std::vector<RommeCards> FindBestMelds(const RommeCards& hand);

}  // namespace romme
