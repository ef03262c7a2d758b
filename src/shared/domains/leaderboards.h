#pragma once

#include <cstdint>
#include <map>

#include "base/time.h"
#include "shared/design/item.h"

namespace shared {

struct TopLeaderboardEntry {
  std::string Uid;
  std::string Name;
  std::string Avatar;
  base::TimePoint ScoreTime = base::NoTime;
  int Score = 0;
  // Orders the board: higher scores first, then earlier ones.
  std::uint64_t ScoreTimeIndex = 0;
  std::map<std::string, std::string> ExtraInfo;
  base::TimePoint ExpireTime = base::NoTime;
  bool operator==(const TopLeaderboardEntry&) const = default;
};
BOOST_DESCRIBE_STRUCT(TopLeaderboardEntry, (),
                      (Uid, Name, Avatar, ScoreTime, Score, ScoreTimeIndex, ExtraInfo, ExpireTime))

// The best scores of a tournament.
struct TopLeaderboard {
  int MaxEntries = 0;
  // In no particular order.
  std::vector<TopLeaderboardEntry> Entries;
  bool IsClosed = false;
  bool operator==(const TopLeaderboard&) const = default;
};
BOOST_DESCRIBE_STRUCT(TopLeaderboard, (), (MaxEntries, Entries, IsClosed))

struct TopLeaderboardExtensions {
  // Ranks count from 0, equal scores share one; -1 is none.
  static constexpr int NoRank = -1;

  // `now` breaks ties: at equal scores the earlier one is ahead.
  static void SetScore(TopLeaderboardEntry& entry, int score, base::TimePoint scoreTime, base::TimePoint now);
  static std::vector<TopLeaderboardEntry> GetOrderedEntries(const TopLeaderboard& leaderboard);
  // In the order of GetOrderedEntries().
  static std::vector<int> GetRanks(const TopLeaderboard& leaderboard);
  static bool UserHasRanked(const TopLeaderboard& leaderboard, const std::string& userId);
  static int GetRankForUser(const TopLeaderboard& leaderboard, const std::string& userId);
  // The smallest number for an empty board.
  static int GetLowestScore(const TopLeaderboard& leaderboard);
  // The earliest of the lowest; null for an empty board.
  static const TopLeaderboardEntry* GetLowestScoredEntry(const TopLeaderboard& leaderboard);
};

struct FixedLeaderboardEntry {
  std::string UID;
  std::string PlatformUserId;
  std::string Name;
  std::string Avatar;
  int Count = 0;
  bool operator==(const FixedLeaderboardEntry&) const = default;
};
BOOST_DESCRIBE_STRUCT(FixedLeaderboardEntry, (), (UID, PlatformUserId, Name, Avatar, Count))

// A group of a league's division.
struct FixedLeaderboard {
  int MaxSize = 0;
  int EntryCount = 0;
  std::vector<FixedLeaderboardEntry> Entries;
  bool WasProcessed = false;

  // The largest count first; equal counts keep their order.
  std::vector<FixedLeaderboardEntry> GetOrderedEntries() const;
  bool operator==(const FixedLeaderboard&) const = default;
};
BOOST_DESCRIBE_STRUCT(FixedLeaderboard, (), (MaxSize, EntryCount, Entries, WasProcessed))

}  // namespace shared
