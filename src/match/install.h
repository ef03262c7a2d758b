#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/container.h"

namespace match {

// Binds what outlives a single match, for all games. `tips` are the keys of texts that the player can read while he
// waits for a match, without the "GameTips." that all of them begin with.
void InstallMatchmaking(base::Container& startScene, std::vector<std::string> tips);

// Binds what runs the matches of a game. `install` binds what the game adds to each, at least its IGameplayStateChart.
void InstallMatches(base::Container& startScene, std::function<void(base::Container& match)> install);

}  // namespace match
