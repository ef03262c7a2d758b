#include "shared/domains/leaderboards.h"

#include <algorithm>
#include <limits>

namespace shared {

void TopLeaderboardExtensions::SetScore(TopLeaderboardEntry& entry, int score, base::TimePoint scoreTime,
                                        base::TimePoint now) {
  constexpr std::uint64_t latest = std::numeric_limits<std::int32_t>::max();
  const auto seconds = static_cast<std::uint64_t>(base::ToUnixMilliseconds(now) / 1000);
  entry.Score = score;
  entry.ScoreTime = scoreTime;
  entry.ScoreTimeIndex = (static_cast<std::uint64_t>(std::int64_t{score} + 1'000'000) << 32) + (latest - seconds);
}

std::vector<TopLeaderboardEntry> TopLeaderboardExtensions::GetOrderedEntries(const TopLeaderboard& leaderboard) {
  auto entries = leaderboard.Entries;
  std::stable_sort(entries.begin(), entries.end(),
                   [](const auto& left, const auto& right) { return left.ScoreTimeIndex > right.ScoreTimeIndex; });
  return entries;
}

std::vector<int> TopLeaderboardExtensions::GetRanks(const TopLeaderboard& leaderboard) {
  const auto entries = GetOrderedEntries(leaderboard);
  std::vector<int> ranks;
  for (std::size_t i = 0; i < entries.size(); ++i) {
    const bool isShared = i > 0 && entries[i].Score == entries[i - 1].Score;
    ranks.push_back(isShared ? ranks.back() : static_cast<int>(i));
  }
  return ranks;
}

bool TopLeaderboardExtensions::UserHasRanked(const TopLeaderboard& leaderboard, const std::string& userId) {
  return std::any_of(leaderboard.Entries.begin(), leaderboard.Entries.end(),
                     [&](const TopLeaderboardEntry& entry) { return entry.Uid == userId; });
}

int TopLeaderboardExtensions::GetRankForUser(const TopLeaderboard& leaderboard, const std::string& userId) {
  const auto entries = GetOrderedEntries(leaderboard);
  const auto found =
      std::find_if(entries.begin(), entries.end(), [&](const auto& entry) { return entry.Uid == userId; });
  return found == entries.end() ? NoRank : GetRanks(leaderboard)[static_cast<std::size_t>(found - entries.begin())];
}

int TopLeaderboardExtensions::GetLowestScore(const TopLeaderboard& leaderboard) {
  const auto entries = GetOrderedEntries(leaderboard);
  return entries.empty() ? std::numeric_limits<int>::min() : entries.back().Score;
}

const TopLeaderboardEntry* TopLeaderboardExtensions::GetLowestScoredEntry(const TopLeaderboard& leaderboard) {
  const auto lowest =
      std::min_element(leaderboard.Entries.begin(), leaderboard.Entries.end(), [](const auto& left, const auto& right) {
        return std::pair{left.Score, left.ScoreTime} < std::pair{right.Score, right.ScoreTime};
      });
  return lowest == leaderboard.Entries.end() ? nullptr : &*lowest;
}

std::vector<FixedLeaderboardEntry> FixedLeaderboard::GetOrderedEntries() const {
  auto ordered = Entries;
  std::stable_sort(ordered.begin(), ordered.end(),
                   [](const auto& left, const auto& right) { return left.Count > right.Count; });
  return ordered;
}

}  // namespace shared
