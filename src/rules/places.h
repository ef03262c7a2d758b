#pragma once

#include <algorithm>
#include <set>
#include <vector>

namespace rules {

// The place of each seat by its score, 0 for the highest. Equal scores share the better place and leave a gap after it:
// 10, 30, 20, 30 are 3, 0, 2, 0.
inline std::vector<int> PlacesWithGaps(const std::vector<int>& scores) {
  std::vector<int> places;
  places.reserve(scores.size());
  for (const int score : scores)
    places.push_back(
        static_cast<int>(std::count_if(scores.begin(), scores.end(), [score](int other) { return other > score; })));
  return places;
}

// The same, but the next lower score gets the next place: 10, 30, 20, 30 are 2, 0, 1, 0.
inline std::vector<int> PlacesWithoutGaps(const std::vector<int>& scores) {
  const std::set<int, std::greater<>> distinct(scores.begin(), scores.end());
  std::vector<int> places;
  places.reserve(scores.size());
  for (const int score : scores)
    places.push_back(static_cast<int>(std::distance(distinct.begin(), distinct.find(score))));
  return places;
}

}  // namespace rules
