#pragma once

#include "games/romme/table/romme_pile_view.h"

// Small helpers for the views of a match of Romme.
namespace romme::RommeViewUtils {

// Hidden cards don't count.
int CalculatePlayerHandScore(const std::vector<RommeCardView*>& cards);
// How much longer than usual a card flies: the other hands are far away.
float GetAnimationTimeMultiplierByPile(const RommePileView* source, const RommePileView* target);

}  // namespace romme::RommeViewUtils
