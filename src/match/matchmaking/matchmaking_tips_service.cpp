#include "match/matchmaking/matchmaking_tips_service.h"

#include <algorithm>
#include <limits>
#include <random>

namespace match {

std::string MatchmakingTipsService::GetNextTipKey() {
  // Not earlier: the texts are loaded during the start.
  if (tipsForSession.empty()) MergeTips();
  if (tipsForSession.empty()) return "";
  const std::string key = tipsForSession[nextKeyIndex];
  nextKeyIndex = (nextKeyIndex + 1) % tipsForSession.size();
  return key;
}

void MatchmakingTipsService::MergeTips() {
  if (!gameKey.empty()) AddTipsToList("GameTips." + gameKey, std::numeric_limits<int>::max());
  AddTipsToList("GameTips.AllGames_", allGamesKeysCount);
  std::shuffle(tipsForSession.begin(), tipsForSession.end(), std::mt19937{std::random_device{}()});
}

void MatchmakingTipsService::AddTipsToList(const std::string& key, int mostTips) {
  for (int number = 1; number <= mostTips && localizationService->HasKey(key + std::to_string(number)); ++number) {
    tipsForSession.push_back(key + std::to_string(number));
  }
}

}  // namespace match
