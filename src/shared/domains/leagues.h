#pragma once

#include "base/time.h"
#include "shared/design/competitions.h"
#include "shared/wire/backend_response.h"
#include "shared/wire/document_value.h"

namespace shared {

struct LeagueIds {
  static constexpr const char* Permanent = "Permanent";
};

enum class PromotionStatus { Up, Standing, Down };
BOOST_DESCRIBE_ENUM(PromotionStatus, Up, Standing, Down)

// The running season.
struct LeagueInfo {
  std::string LeagueId;
  base::TimePoint StartTime;
  base::TimePoint EndTime;
  int CurrentSeason = 0;
  int LastEvaluatedSeason = 0;

  bool IsRunning(base::TimePoint now) const { return StartTime < now && now < EndTime; }
  base::Duration GetRemainingTime(base::TimePoint now) const { return EndTime - now; }
  bool operator==(const LeagueInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(LeagueInfo, (), (LeagueId, StartTime, EndTime, CurrentSeason, LastEvaluatedSeason))

struct SeasonResult {
  int Season = 0;
  int Division = 0;
  int Rank = 0;
  int Points = 0;
  shared::PromotionStatus PromotionStatus = shared::PromotionStatus::Up;
  std::string LeaderboardRefPath;
  std::vector<Item> Rewards;
  // Season, division and rank identify a result.
  bool operator==(const SeasonResult& other) const {
    return Season == other.Season && Division == other.Division && Rank == other.Rank;
  }
};
BOOST_DESCRIBE_STRUCT(SeasonResult, (), (Season, Division, Rank, Points, PromotionStatus, LeaderboardRefPath, Rewards))

struct ParticipantInfo {
  int CurrentDivision = 0;
  int CurrentScore = 0;
  // The board of the player's group.
  DocumentLink LeaderboardRef;
  int LastContributionSeason = 0;
  base::TimePoint LastContribution;
  // Not claimed yet.
  std::vector<SeasonResult> PendingSeasonResults;
  // The oldest first.
  std::vector<SeasonResult> PreviousSeasonResults;
  bool operator==(const ParticipantInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(ParticipantInfo, (),
                      (CurrentDivision, CurrentScore, LeaderboardRef, LastContributionSeason, LastContribution,
                       PendingSeasonResults, PreviousSeasonResults))

struct LeagueHistoryInfo {
  int SeasonId = 0;
  base::TimePoint StartTime = base::NoTime;
  base::TimePoint EndTime = base::NoTime;
  bool operator==(const LeagueHistoryInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(LeagueHistoryInfo, (), (SeasonId, StartTime, EndTime))

struct LeagueHistoryInfos {
  std::vector<LeagueHistoryInfo> Entries;
  bool operator==(const LeagueHistoryInfos&) const = default;
};
BOOST_DESCRIBE_STRUCT(LeagueHistoryInfos, (), (Entries))

struct LeagueExtensions {
  // Whether the player at a rank moves up a division, stays or moves down.
  static shared::PromotionStatus GetPromotionStatus(const LeagueDivisionDefinition& division, int rank,
                                                    int participantCount);
  static int GetDivisionByPromotionStatus(const LeagueDefinition& league, int currentDivision,
                                          shared::PromotionStatus status);
  static std::vector<Item> GetRewardsForRank(const LeagueDivisionDefinition& division, int rank);
};

struct ParticipantInfoExtension {
  // Also remembers it among the previous results.
  static void AddSeasonResult(ParticipantInfo& participant, const SeasonResult& result);
  static void AddPreviousSeasonResult(ParticipantInfo& participant, const SeasonResult& result);
};

struct LeagueHistoryInfosExtension {
  static void AddHistoryInfo(LeagueHistoryInfos& history, const LeagueHistoryInfo& info);
};

struct LeaguesConstants {
  static constexpr int LeagueHistoryLength = 5;

  static std::string GetLeagueRootPath(const std::string& root, const std::string& leagueId) {
    return root + "/Leagues/" + leagueId;
  }
  static std::string GetLeagueInfoPath(const std::string& root, const std::string& leagueId) {
    return GetLeagueRootPath(root, leagueId) + "/Meta/LeagueInfo";
  }
  static std::string GetParticipantInfoPath(const std::string& root, const std::string& leagueId,
                                            const std::string& userId) {
    return GetLeagueRootPath(root, leagueId) + "/Participants/" + userId;
  }
  static std::string GetLeaderboardPath(const std::string& root, const std::string& leagueId, int season,
                                        int division) {
    return GetLeagueRootPath(root, leagueId) + "/Seasons/" + std::to_string(season) + "/Divisions/" +
           std::to_string(division) + "/Leaderboards";
  }
  static std::string GetLeagueHistoryInfosPath(const std::string& root, const std::string& leagueId) {
    return GetLeagueRootPath(root, leagueId) + "/History/LeagueHistoryInfos";
  }
};

namespace LeagueRequests {

struct ClaimSeasonEndReward {
  static constexpr const char* RequestType = "ClaimSeasonEndReward";
  struct RequestPayload {
    std::string LeagueId;
    shared::SeasonResult SeasonResult;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(ClaimSeasonEndReward::RequestPayload, (), (LeagueId, SeasonResult))

}  // namespace LeagueRequests
}  // namespace shared
