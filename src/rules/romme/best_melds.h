#pragma once

#include <vector>

#include "rules/romme/cards.h"

namespace romme {

// The melds that are worth most together, with one card of the hand left for the discard. Fast enough for every hand of
// a match between machine players.
std::vector<RommeCards> FindBestMelds(const RommeCards& hand);

}  // namespace romme
