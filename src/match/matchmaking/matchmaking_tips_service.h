#pragma once

#include <string>
#include <vector>

#include "base/container.h"
#include "interfaces/localization.h"

namespace match {

// What there is to read while the player waits for a match: the tips of his game and those for all games, shuffled anew
// in each run of the app.
class MatchmakingTipsService final {
 public:
  // The word in the keys of the game's own tips, such as "Skat_", and how many of the tips for all games it takes.
  explicit MatchmakingTipsService(std::string gameTips, int tipsForAllGames)
      : gameKey(std::move(gameTips)), allGamesKeysCount(tipsForAllGames) {}
  // The key of its text; empty when there are no tips.
  std::string GetNextTipKey();

 private:
  void MergeTips();
  void AddTipsToList(const std::string& key, int mostTips);

  std::string gameKey;
  int allGamesKeysCount;
  std::vector<std::string> tipsForSession;
  std::size_t nextKeyIndex = 0;
  base::Inject<interfaces::ILocalizationService> localizationService;
};

}  // namespace match
