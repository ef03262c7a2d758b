#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/tournaments.h"

namespace interfaces {

// A tournament as the player sees it: when it runs, his part in it, and the board. It changes while the app runs.
struct TournamentInfo {
  std::string TournamentId;
  shared::TournamentDefinition Definition;
  std::optional<shared::Tournament> Tournament;
  std::optional<shared::TournamentProgress> Progress;
  // None until it is loaded.
  std::optional<shared::TopLeaderboard> Leaderboard;
  // The last result that the player was shown on the way back from a game; -1 is none.
  int LastDisplayedGameResultIndex = -1;

  shared::TournamentState GetState(base::TimePoint now) const {
    return shared::TournamentExtensions::GetState(Tournament ? &*Tournament : nullptr, now);
  }
  bool CanBeJoined(base::TimePoint now) const {
    return Tournament && shared::TournamentExtensions::JoinPossible(*Tournament, now);
  }
  std::string GetTrophyId() const { return Tournament ? Tournament->TrophyId : Progress ? Progress->TrophyId : ""; }
  bool HasSegmentAssigned() const { return Tournament && Progress; }
  // -1 is none.
  int GetSegmentIndex() const { return HasSegmentAssigned() ? Progress->AssignedSegment : -1; }
  // Null without a segment.
  const shared::TournamentSegment* GetSegmentDefinition() const;
  // Each segment has a table of its own.
  static std::string GetTournamentTableId(int segmentIndex) { return "table_" + std::to_string(segmentIndex + 1); }
  bool HasJoined() const { return HasSegmentAssigned() && Progress->HasJoined; }
  // Ranks count from 0, -1 is none.
  std::vector<shared::Item> GetRewardForRank(int rank) const;
};

using TournamentInfoList = std::vector<std::shared_ptr<TournamentInfo>>;

struct TournamentMessages {
  // One began, ended or changed.
  struct TournamentUpdated : foundation::IBusMessage {};
  struct LeaderboardUpdated : foundation::IBusMessage {};
};

struct TournamentScreenUiData : foundation::IUiData {
  bool OpenedAfterFinishedGame = false;
  std::string Referrer;
};

struct TournamentEndPopupUiData : foundation::IUiData {
  std::string TournamentId;
  shared::TournamentProgress TournamentProgress;
  shared::TournamentResult TournamentResult;
};

struct TournamentResultPopupUiData : foundation::IUiData {
  std::shared_ptr<const interfaces::TournamentInfo> TournamentInfo;
};

struct TournamentRestartPopupUiData : foundation::IUiData {
  std::shared_ptr<const interfaces::TournamentInfo> TournamentInfo;
};

// Series of matches with a prize at the end.
class ITournamentsService {
 public:
  virtual ~ITournamentsService() = default;
  virtual base::Task<> StartService() = 0;
  // Those that are announced or running; all lists are in the order of their start.
  virtual TournamentInfoList GetVisibleTournaments() const = 0;
  virtual TournamentInfoList GetRunningTournaments() const = 0;
  virtual TournamentInfoList GetJoinedTournaments() const = 0;
  // The one that matters most to the player; null when there is none.
  virtual std::shared_ptr<TournamentInfo> GetClosestTournament() const = 0;
  // The next one to start, as soon as it is announced; null before.
  virtual std::shared_ptr<TournamentInfo> GetNextTournament() const = 0;
  // Null when there is no such tournament, or none any more.
  virtual std::shared_ptr<TournamentInfo> GetTournament(const std::string& tournamentId) const = 0;

  // These tell the player themselves why something can't be done.
  virtual void JoinTournament(const std::string& tournamentId) = 0;
  virtual void OpenTournamentScreen(bool openedAfterFinishedGame, const std::string& referrer) = 0;
  virtual void PlayTournamentGame(const std::string& tournamentId, int gameIndex) = 0;
  virtual void RestartTournament(const std::string& tournamentId) = 0;

  // Tells the player how his tournaments ended.
  virtual base::Task<> CheckPendingTournamentRewards() = 0;
  // May return one from up to a minute ago, unless `forceRefresh`. Empty when it can't be loaded.
  virtual base::Task<shared::TopLeaderboard> GetLeaderboard(std::string tournamentId, bool forceRefresh) = 0;
  // The player's own, from 0; -1 is none.
  virtual int GetCurrentRank(const std::string& tournamentId) const = 0;
  // `maxRanks` is the last rank with a number of its own: with 50, a rank of -1 gives "51+".
  virtual std::string GetRankText(int rank, int maxRanks, bool hasRanked) const = 0;
  // The player level that unlocks tournaments.
  virtual int GetFeatureUnlockLevel() const = 0;
};

inline const shared::TournamentSegment* TournamentInfo::GetSegmentDefinition() const {
  const auto index = static_cast<std::size_t>(GetSegmentIndex());
  return index < Definition.Segments.size() ? &Definition.Segments[index] : nullptr;
}

inline std::vector<shared::Item> TournamentInfo::GetRewardForRank(int rank) const {
  using shared::TournamentExtensions;
  if (!HasSegmentAssigned()) return {};
  return TournamentExtensions::GetsPityPrize(*Progress, rank)
             ? TournamentExtensions::GetScaledPityPrize(Definition, GetSegmentIndex())
             : TournamentExtensions::GetScaledRewardForRank(Definition, rank, GetSegmentIndex());
}

}  // namespace interfaces
