#include "shared/design/level_up_helper.h"

#include <algorithm>

#include "shared/design/amounts.h"

namespace shared {
namespace {

using Result = LevelUpHelper::LevelUpResult;

int At(const std::vector<int>& list, int index) {
  return list[static_cast<std::size_t>(index)];
}

Result Increase(int index, int points, const std::vector<int>& pointsToNextLevel) {
  Result result;
  const int last = static_cast<int>(pointsToNextLevel.size()) - 1;
  while (index < last && points >= At(pointsToNextLevel, index)) {
    points -= At(pointsToNextLevel, index);
    ++index;
    result.NewLevels.push_back(index + 1);
  }
  result.NewLevel = index + 1;
  result.NewPoints = points;
  return result;
}

Result Decrease(int index, int points, int loss, const std::vector<int>& pointsToNextLevel) {
  if (index < 0 || index >= static_cast<int>(pointsToNextLevel.size())) return {index + 1, points, {}};
  for (;;) {
    const int removed = std::min(points, loss);
    points -= removed;
    loss -= removed;
    if (loss == 0 || index == 0) return {index + 1, points, {}};
    --index;
    points = At(pointsToNextLevel, index);
  }
}

}  // namespace

Result LevelUpHelper::GetLevelUpResult(int currentLevelIndex, int currentPoints, int pointsToUpdate,
                                       const std::vector<int>& pointsToNextLevel) {
  if (pointsToUpdate > 0)
    return Increase(currentLevelIndex, AddAmounts(currentPoints, pointsToUpdate), pointsToNextLevel);
  if (pointsToUpdate < 0)
    return Decrease(currentLevelIndex, currentPoints, SubtractAmounts(0, pointsToUpdate), pointsToNextLevel);
  return {currentLevelIndex + 1, currentPoints, {}};
}

}  // namespace shared
