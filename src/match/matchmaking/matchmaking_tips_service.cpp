#include "match/matchmaking/matchmaking_tips_service.h"

#include <algorithm>
#include <random>

namespace match {

MatchmakingTipsService::MatchmakingTipsService(std::vector<std::string> tips) : tipsForSession(std::move(tips)) {
  std::shuffle(tipsForSession.begin(), tipsForSession.end(), std::mt19937{std::random_device{}()});
}

std::string MatchmakingTipsService::GetNextTipKey() {
  if (tipsForSession.empty()) return "";
  const std::string key = "GameTips." + tipsForSession[nextKeyIndex];
  nextKeyIndex = (nextKeyIndex + 1) % tipsForSession.size();
  return key;
}

}  // namespace match
