#include "match/matchmaking/matchmaking_tips_service.h"

#include <algorithm>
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
  if (!gameKey.empty()) AddTipsToList("GameTips." + gameKey);
  AddTipsToList("GameTips.AllGames_");
  std::shuffle(tipsForSession.begin(), tipsForSession.end(), std::mt19937{std::random_device{}()});
}

void MatchmakingTipsService::AddTipsToList(const std::string& key) {
  for (int number = 1; localizationService->HasKey(key + std::to_string(number)); ++number) {
    tipsForSession.push_back(key + std::to_string(number));
  }
}

}  // namespace match
