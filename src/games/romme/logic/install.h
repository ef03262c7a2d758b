#pragma once

#include "base/container.h"

namespace romme {

// Binds what the app keeps from match to match: the model, the lesson, the cards and piles of the table.
void InstallRommeTable(base::Container& app);
// Binds what a match of Romme adds to the match scene.
void InstallRommeMatch(base::Container& match);

}  // namespace romme
