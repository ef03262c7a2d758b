#pragma once

#include <limits>
#include <optional>

#include "base/time.h"
#include "shared/design/competitions.h"
#include "shared/wire/backend_response.h"

namespace shared {

struct Tournament {
  std::string DefinitionId;
  std::string TrophyId;
  base::TimePoint TeaseTime = base::NoTime;
  base::TimePoint StartTime = base::NoTime;
  base::TimePoint EndTime = base::NoTime;
  // Also the last moment to restart.
  base::TimePoint LastJoinTime = base::NoTime;
  base::TimePoint LastGameStartTime = base::NoTime;
  bool operator==(const Tournament&) const = default;
};
BOOST_DESCRIBE_STRUCT(Tournament, (),
                      (DefinitionId, TrophyId, TeaseTime, StartTime, EndTime, LastJoinTime, LastGameStartTime))

struct TournamentGameProgress {
  int Rank = 0;
  int Score = 0;
  ItemContainer Rewards;
  bool operator==(const TournamentGameProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentGameProgress, (), (Rank, Score, Rewards))

struct TournamentResult {
  bool HasJoined = false;
  bool HasRanked = false;
  // From 0; -1 is below the listed places.
  int FinalRank = 0;
  int FinalScore = 0;
  int TotalRanks = 0;
  std::vector<Item> Rewards;
  bool operator==(const TournamentResult&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentResult, (), (HasJoined, HasRanked, FinalRank, FinalScore, TotalRanks, Rewards))

// One player's part in one tournament.
struct TournamentProgress {
  base::TimePoint StartTime;
  base::TimePoint EndTime = base::NoTime;
  std::string TrophyId;
  std::string DefinitionId;
  // -1: none yet.
  int AssignedSegment = -1;
  bool HasJoined = false;
  int RestartCount = 0;
  // In the current run.
  std::vector<TournamentGameProgress> GameProgresses;
  // In the runs before the last restart.
  int BestCompletedScore = std::numeric_limits<int>::min();
  // None until the tournament is over for this player.
  std::optional<TournamentResult> Result;
  bool operator==(const TournamentProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentProgress, (),
                      (StartTime, EndTime, TrophyId, DefinitionId, AssignedSegment, HasJoined, RestartCount,
                       GameProgresses, BestCompletedScore, Result))

enum class TournamentState { Unknown, Upcoming, Teasing, Running, Ended };
BOOST_DESCRIBE_ENUM(TournamentState, Unknown, Upcoming, Teasing, Running, Ended)

// The rules of tournaments that app and service share. Start and end times are inclusive.
struct TournamentExtensions {
  // Null is Unknown.
  static TournamentState GetState(const Tournament* tournament, base::TimePoint now);
  static bool JoinPossible(const Tournament& tournament, base::TimePoint now);
  static bool RestartPossible(const Tournament& tournament, base::TimePoint now) {
    return JoinPossible(tournament, now);
  }
  static bool GameStartPossible(const Tournament& tournament, base::TimePoint now);

  static int GetCurrentScore(const TournamentProgress& progress);
  static bool HasAnyProgress(const TournamentProgress& progress);
  static bool GetsPityPrize(const TournamentProgress& progress, int rank) {
    return rank == -1 && HasAnyProgress(progress);
  }
  static int GetBestScore(const TournamentProgress& progress);
  // How many games the best score took; `totalGames` is the length of a complete run.
  static int GetBestScoreGameCount(const TournamentProgress& progress, int totalGames);

  static int GetMaxRewardPlace(const TournamentDefinition& definition);
  static bool IsRankInRewardRange(const TournamentRewardRange& range, int rank) {
    return range.MinPlace <= rank + 1 && rank + 1 <= range.MaxPlace;
  }
  static std::vector<Item> GetScaledRewardForRank(const TournamentDefinition& definition, int rank, int segment);
  static std::vector<Item> GetScaledPityPrize(const TournamentDefinition& definition, int segment);
  // The segment for a player's weight: the last one when none fits.
  static int GetSegmentForValue(const TournamentDefinition& definition, int value);
  // If the design no longer has the player's segment, he belongs to the last one.
  static void KeepSegment(const TournamentDefinition& definition, TournamentProgress& progress);
};

struct TournamentsConstants {
  static constexpr const char* FeatureUnlockName = "Tournaments";

  static std::string GetScheduledTournamentsCollectionPath(const std::string& root) {
    return root + "/Tournaments/ListTournaments/Scheduled";
  }
  static std::string GetScheduledTournamentsPath(const std::string& root, const std::string& tournamentId) {
    return GetScheduledTournamentsCollectionPath(root) + "/" + tournamentId;
  }
  static std::string GetLeaderboardCollectionPath(const std::string& root) {
    return root + "/Tournaments/ListTournaments/Leaderboards";
  }
  static std::string GetLeaderboardPath(const std::string& root, const std::string& tournamentId) {
    return GetLeaderboardCollectionPath(root) + "/" + tournamentId;
  }
  static std::string GetLeaderboardScoresPath(const std::string& root, const std::string& tournamentId,
                                              const std::string& userId) {
    return GetLeaderboardPath(root, tournamentId) + "/LeaderboardScores/" + userId;
  }
  static std::string GetParticipantsCollectionPath(const std::string& root) {
    return root + "/Tournaments/ListTournaments/Participants";
  }
  static std::string GetParticipantProgressCollectionPath(const std::string& root, const std::string& userId) {
    return GetParticipantsCollectionPath(root) + "/" + userId + "/Progress";
  }
  static std::string GetParticipantProgressPath(const std::string& root, const std::string& userId,
                                                const std::string& tournamentId) {
    return GetParticipantProgressCollectionPath(root, userId) + "/" + tournamentId;
  }
};

namespace TournamentsRequests {

struct TournamentPayload {
  std::string TournamentId;
  bool operator==(const TournamentPayload&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentPayload, (), (TournamentId))

struct AssignTournament {
  static constexpr const char* RequestType = "AssignTournament";
  using RequestPayload = TournamentPayload;
  using ResponsePayload = EmptyPayload;
};

struct JoinTournament {
  static constexpr const char* RequestType = "JoinTournament";
  using RequestPayload = TournamentPayload;
  using ResponsePayload = EmptyPayload;
};

struct RestartTournament {
  static constexpr const char* RequestType = "RestartTournament";
  using RequestPayload = TournamentPayload;
  using ResponsePayload = EmptyPayload;
};

struct FinishTournament {
  static constexpr const char* RequestType = "FinishTournament";
  using RequestPayload = TournamentPayload;
  struct ResponsePayload {
    shared::TournamentResult TournamentResult;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(FinishTournament::ResponsePayload, (), (TournamentResult))

struct ClaimTournamentReward {
  static constexpr const char* RequestType = "ClaimTournamentReward";
  using RequestPayload = TournamentPayload;
  using ResponsePayload = EmptyPayload;
};

}  // namespace TournamentsRequests
}  // namespace shared
