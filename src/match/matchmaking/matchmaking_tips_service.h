#pragma once

#include <string>
#include <vector>

namespace match {

// What there is to read while the player waits for a match: the tips that his game lists, shuffled anew in each run of
// the app.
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
