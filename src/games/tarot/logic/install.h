#pragma once

#include "base/container.h"

namespace tarot {

// Binds what the app keeps from match to match: the model, the cards and piles of the table.
void InstallTarotTable(base::Container& app);
// Binds what a match of Tarot adds to the match scene.
void InstallTarotMatch(base::Container& match);

}  // namespace tarot
