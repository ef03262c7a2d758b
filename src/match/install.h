#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/container.h"

namespace match {

// What outlives the single match, for all games. `tips` is what the player may read while he waits for one: the keys of
// texts, without the "GameTips." that all of them begin with.
void InstallMatchmaking(base::Container& startScene, std::vector<std::string> tips);

// Opens the tables of a game. `install` binds what it brings to each match, at least its IGameplayStateChart.
void InstallMatches(base::Container& startScene, std::function<void(base::Container& match)> install);

}  // namespace match
