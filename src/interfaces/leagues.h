#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/leagues.h"

namespace interfaces {

// A league as the player sees it: the season, his place in it, and the board of his group. It changes while the app
// runs.
struct League {
  std::string LeagueId;
  shared::LeagueDefinition LeagueDefinition;
  std::string UserId;
  std::optional<shared::LeagueInfo> LeagueInfo;
  std::optional<shared::ParticipantInfo> ParticipantInfo;
  // None for a player who has won no points in this season yet.
  std::optional<shared::FixedLeaderboard> Leaderboard;

  int GetCurrentScore() const { return ParticipantInfo ? ParticipantInfo->CurrentScore : 0; }
  // Ranks count from 0, -1 is none.
  int GetCurrentRank() const { return Leaderboard ? GetCurrentRank(*Leaderboard, UserId) : -1; }
  static int GetCurrentRank(const shared::FixedLeaderboard& leaderboard, const std::string& userId);
  shared::PromotionStatus GetCurrentPromotionStatus() const;
  shared::PromotionStatus GetCurrentPromotionStatus(const shared::FixedLeaderboard& leaderboard, int rank) const;
  // Returns the last division for a number beyond it, since the design may have fewer by now.
  const shared::LeagueDivisionDefinition& GetDivision(int division) const;
};

struct LeaguesMessages {
  struct LeagueMessage : foundation::IBusMessage {
    std::shared_ptr<const interfaces::League> League;
  };
  struct ParticipantInfoUpdated : LeagueMessage {};
  struct LeagueInfoUpdated : LeagueMessage {};
  struct LeaderboardUpdated : LeagueMessage {};
};

struct LeagueScreenUiData : foundation::IUiData {
  std::string LeagueId;
  std::string Referrer;
};

struct LeagueSeasonEndedPopupUiData : foundation::IUiData {
  std::string LeagueId;
  shared::SeasonResult SeasonResult;
};

// The leagues, in which players climb from season to season.
class ILeaguesService {
 public:
  virtual ~ILeaguesService() = default;
  virtual base::Task<> StartService() = 0;
  // Null when the design has no such league.
  virtual base::Task<std::shared_ptr<const League>> GetLeagueAsync(std::string leagueId) = 0;
  // Null while it isn't loaded.
  virtual std::shared_ptr<const League> GetLeague(const std::string& leagueId) const = 0;
  // Tells the player how his seasons ended, one after the other, then calls back.
  virtual void CheckPendingPromotions(std::function<void()> onComplete) = 0;
  virtual void OpenLeagueScreen(const std::string& leagueId, const std::string& referrer) = 0;
  // None when there is no such board.
  virtual base::Task<std::optional<shared::FixedLeaderboard>> LoadLeaderboard(std::string documentPath) = 0;
};

inline int League::GetCurrentRank(const shared::FixedLeaderboard& leaderboard, const std::string& userId) {
  const auto entries = leaderboard.GetOrderedEntries();
  for (std::size_t rank = 0; rank < entries.size(); ++rank)
    if (entries[rank].UID == userId) return static_cast<int>(rank);
  return -1;
}

inline shared::PromotionStatus League::GetCurrentPromotionStatus() const {
  return Leaderboard ? GetCurrentPromotionStatus(*Leaderboard, GetCurrentRank()) : shared::PromotionStatus::Standing;
}

inline shared::PromotionStatus League::GetCurrentPromotionStatus(const shared::FixedLeaderboard& leaderboard,
                                                                 int rank) const {
  if (!ParticipantInfo || rank < 0) return shared::PromotionStatus::Standing;
  return shared::LeagueExtensions::GetPromotionStatus(GetDivision(ParticipantInfo->CurrentDivision), rank,
                                                      leaderboard.EntryCount);
}

inline const shared::LeagueDivisionDefinition& League::GetDivision(int division) const {
  static const shared::LeagueDivisionDefinition none;
  const auto& divisions = LeagueDefinition.Divisions;
  if (divisions.empty()) return none;
  return divisions[std::clamp<std::size_t>(static_cast<std::size_t>(std::max(division, 0)), 0, divisions.size() - 1)];
}

}  // namespace interfaces
