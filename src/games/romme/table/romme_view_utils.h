#pragma once

#include "games/romme/table/romme_pile_view.h"

// Small helpers for all who show a match of Romme.
namespace romme::RommeViewUtils {

// Hidden cards count nothing.
int CalculatePlayerHandScore(const std::vector<RommeCardView*>& cards);
// How much longer than usual a card flies: others hold their cards far away.
float GetAnimationTimeMultiplierByPile(const RommePileView* source, const RommePileView* target);

}  // namespace romme::RommeViewUtils
