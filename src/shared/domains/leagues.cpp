#include "shared/domains/leagues.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace shared {
namespace {

int ShareOf(int participantCount, int percentage) {
  return static_cast<int>(std::ceil(static_cast<float>(std::int64_t{participantCount} * percentage) / 100.0f));
}

// Keeps only the newest entries, oldest first.
template <class Entry>
void AppendBounded(std::vector<Entry>& history, const Entry& entry) {
  constexpr std::size_t kept = LeaguesConstants::LeagueHistoryLength - 1;
  if (history.size() > kept) history.erase(history.begin(), history.end() - kept);
  history.push_back(entry);
}

}  // namespace

PromotionStatus LeagueExtensions::GetPromotionStatus(const LeagueDivisionDefinition& division, int rank,
                                                     int participantCount) {
  const int up = ShareOf(participantCount, division.PromotionPercentage);
  const int down = ShareOf(participantCount, division.DemotionPercentage);
  const int standing = std::max(division.MinStandingPositions, participantCount - up - down);
  if (rank < up) return PromotionStatus::Up;
  return rank < up + standing ? PromotionStatus::Standing : PromotionStatus::Down;
}

int LeagueExtensions::GetDivisionByPromotionStatus(const LeagueDefinition& league, int currentDivision,
                                                   PromotionStatus status) {
  if (status == PromotionStatus::Down) return std::max(currentDivision - 1, 0);
  if (status == PromotionStatus::Up)
    return std::min(currentDivision + 1, static_cast<int>(league.Divisions.size()) - 1);
  return currentDivision;
}

std::vector<Item> LeagueExtensions::GetRewardsForRank(const LeagueDivisionDefinition& division, int rank) {
  const auto range = std::find_if(division.RewardRanges.begin(), division.RewardRanges.end(),
                                  [&](const auto& one) { return one.RankMin <= rank && rank <= one.RankMax; });
  return range == division.RewardRanges.end() ? std::vector<Item>{} : range->Rewards;
}

void ParticipantInfoExtension::AddSeasonResult(ParticipantInfo& participant, const SeasonResult& result) {
  participant.PendingSeasonResults.push_back(result);
  AddPreviousSeasonResult(participant, result);
}

void ParticipantInfoExtension::AddPreviousSeasonResult(ParticipantInfo& participant, const SeasonResult& result) {
  AppendBounded(participant.PreviousSeasonResults, result);
}

void LeagueHistoryInfosExtension::AddHistoryInfo(LeagueHistoryInfos& history, const LeagueHistoryInfo& info) {
  AppendBounded(history.Entries, info);
}

}  // namespace shared
