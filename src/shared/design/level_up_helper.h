#pragma once

#include <vector>

namespace shared {

// Turns won or lost points into a new place on a ladder of levels.
struct LevelUpHelper {
  struct LevelUpResult {
    // From 1.
    int NewLevel = 1;
    // Within the level.
    int NewPoints = 0;
    // Each level reached by this, in order.
    std::vector<int> NewLevels;

    bool operator==(const LevelUpResult&) const = default;
  };

  // The level index counts from 0. Entry i of the list leads from level i + 1 to the next; the last is never used.
  static LevelUpResult GetLevelUpResult(int currentLevelIndex, int currentPoints, int pointsToUpdate,
                                        const std::vector<int>& pointsToNextLevel);
};

}  // namespace shared
