#pragma once

#include <functional>
#include <string>

#include "base/container.h"

namespace match {

// What outlives the single match, for all games.
void InstallMatchmaking(base::Container& startScene);

// Opens the tables of a game. `tips` is the word in the keys of its own tips, such as "Skat_"; `install` binds what the
// game brings to each match, at least its IGameplayStateChart. Of the tips for all games the last ones are about what
// not all of them have.
void InstallMatches(base::Container& startScene, const std::string& tips,
                    std::function<void(base::Container& match)> install, int tipsForAllGames = 12);

}  // namespace match
