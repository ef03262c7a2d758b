#include "shared/domains/tournaments.h"

#include <algorithm>

#include "base/collections.h"
#include "base/error.h"
#include "shared/design/amounts.h"

namespace shared {
namespace {

std::vector<Item> Scale(const TournamentDefinition& definition, std::vector<Item> items, int segment) {
  if (items.empty()) return items;
  if (segment < 0 || static_cast<std::size_t>(segment) >= definition.Segments.size())
    throw base::Error("The tournament " + definition.Id + " has no segment " + std::to_string(segment));
  const auto& factors = definition.Segments[static_cast<std::size_t>(segment)].TournamentRewardFactor;
  for (Item& item : items) {
    const auto* factor = base::FindBy(factors, &TournamentRewardFactor::ItemId, item.Id);
    if (factor) item.Amount = ScaleAmount(item.Amount, factor->Factor);
  }
  return items;
}

}  // namespace

TournamentState TournamentExtensions::GetState(const Tournament* tournament, base::TimePoint now) {
  if (!tournament) return TournamentState::Unknown;
  if (now < tournament->TeaseTime) return TournamentState::Upcoming;
  if (now < tournament->StartTime) return TournamentState::Teasing;
  return tournament->EndTime < now ? TournamentState::Ended : TournamentState::Running;
}

bool TournamentExtensions::JoinPossible(const Tournament& tournament, base::TimePoint now) {
  return tournament.StartTime <= now && now <= tournament.LastJoinTime && now <= tournament.EndTime;
}

bool TournamentExtensions::GameStartPossible(const Tournament& tournament, base::TimePoint now) {
  return tournament.StartTime <= now && now <= tournament.LastGameStartTime && now <= tournament.EndTime;
}

int TournamentExtensions::GetCurrentScore(const TournamentProgress& progress) {
  int score = 0;
  for (const TournamentGameProgress& game : progress.GameProgresses) score = AddAmounts(score, game.Score);
  return score;
}

bool TournamentExtensions::HasAnyProgress(const TournamentProgress& progress) {
  return progress.HasJoined && (progress.RestartCount >= 1 || !progress.GameProgresses.empty());
}

int TournamentExtensions::GetBestScore(const TournamentProgress& progress) {
  const int current = GetCurrentScore(progress);
  if (progress.RestartCount == 0) return current;
  return progress.GameProgresses.empty() ? progress.BestCompletedScore : std::max(current, progress.BestCompletedScore);
}

int TournamentExtensions::GetBestScoreGameCount(const TournamentProgress& progress, int totalGames) {
  const int games = static_cast<int>(progress.GameProgresses.size());
  if (progress.RestartCount == 0) return games;
  return games > 0 && GetCurrentScore(progress) >= progress.BestCompletedScore ? games : totalGames;
}

int TournamentExtensions::GetMaxRewardPlace(const TournamentDefinition& definition) {
  int place = 0;
  for (const TournamentRewardRange& range : definition.Rewards) place = std::max(place, range.MaxPlace);
  return place;
}

std::vector<Item> TournamentExtensions::GetScaledRewardForRank(const TournamentDefinition& definition, int rank,
                                                               int segment) {
  const auto range = std::find_if(definition.Rewards.begin(), definition.Rewards.end(),
                                  [&](const auto& one) { return IsRankInRewardRange(one, rank); });
  if (range == definition.Rewards.end()) return {};
  return Scale(definition, range->Rewards, segment);
}

std::vector<Item> TournamentExtensions::GetScaledPityPrize(const TournamentDefinition& definition, int segment) {
  return Scale(definition, definition.PityPrize, segment);
}

int TournamentExtensions::GetSegmentForValue(const TournamentDefinition& definition, int value) {
  const auto& segments = definition.Segments;
  const auto found = std::find_if(segments.begin(), segments.end(), [&](const TournamentSegment& segment) {
    return segment.WeightMin <= value && value <= segment.WeightMax;
  });
  return static_cast<int>(
      (found == segments.end() ? segments.size() - 1 : static_cast<std::size_t>(found - segments.begin())));
}

void TournamentExtensions::KeepSegment(const TournamentDefinition& definition, TournamentProgress& progress) {
  progress.AssignedSegment = std::min(progress.AssignedSegment, static_cast<int>(definition.Segments.size()) - 1);
}

}  // namespace shared
