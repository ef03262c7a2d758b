#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/ui_data.h"
#include "match/connection/match_model.h"
#include "shared/design/item.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/leagues.h"

// The data for the two main views of a match.
namespace match {

struct CoreGameScreenUiData : foundation::IUiData {
  std::shared_ptr<match::MatchModel> MatchModel;
};

struct MatchEndPopupUiData : foundation::IUiData {
  struct XpInfo {
    int Level = 1;
    // Within the level.
    int Xp = 0;
  };
  struct LeagueInfo {
    std::string LeagueId;
    bool LeagueUnlocked = false;
    int LeaguePoints = 0;
    // From 0; -1 for none.
    int Rank = -1;
    shared::PromotionStatus PromotionStatus = shared::PromotionStatus::Standing;
    std::optional<shared::FixedLeaderboard> Leaderboard;
  };

  std::string MyUserId;
  std::shared_ptr<match::MatchModel> MatchModel;
  std::function<void()> PressedBackToLobbyAction;
  std::function<void()> PressedRematchAction;
  // As it was before the match was settled.
  XpInfo XpInfoBefore;
  std::optional<LeagueInfo> LeagueInfoBefore;
  std::vector<shared::Item> Rewards;
};

}  // namespace match
