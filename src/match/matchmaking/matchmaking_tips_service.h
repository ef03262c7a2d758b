#pragma once

#include <string>
#include <vector>

namespace match {

// The tips that the player reads while he waits for a match. Each game lists its own; they are shuffled at every start
// of the app.
class MatchmakingTipsService final {
 public:
  explicit MatchmakingTipsService(std::vector<std::string> tips);
  // The key of its text; empty when there are no tips.
  std::string GetNextTipKey();

 private:
  std::vector<std::string> tipsForSession;
  std::size_t nextKeyIndex = 0;
};

}  // namespace match
