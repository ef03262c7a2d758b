#include "service/leagues.h"

#include <algorithm>

#include "service/player.h"
#include "shared/design/amounts.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/leagues.h"

namespace service {
namespace {

using shared::LeagueDefinition;
using shared::LeagueInfo;
using shared::LeaguesConstants;
using shared::ParticipantInfo;

const std::string RootPath(Root);

// The group with a free seat, or a new one.
std::string FindGroup(const DocumentStore& store, const LeagueDefinition& league, int season, int division) {
  const std::string boards = LeaguesConstants::GetLeaderboardPath(RootPath, league.LeagueId, season, division);
  const auto groups = store.ReadCollection(boards);
  for (const Document& group : groups) {
    const auto board = shared::FromDocument<shared::FixedLeaderboard>(group.fields);
    if (board.EntryCount < board.MaxSize) return group.path;
  }
  return boards + "/group_" + std::to_string(groups.size() + 1);
}

void Join(DocumentStore& store, const LeagueDefinition& league, const LeagueInfo& info, const Player& player,
          ParticipantInfo& participant) {
  const int lastDivision = std::max(static_cast<int>(league.Divisions.size()) - 1, 0);
  participant.CurrentDivision = std::clamp(participant.CurrentDivision, 0, lastDivision);
  participant.CurrentScore = 0;
  participant.LastContributionSeason = info.CurrentSeason;
  participant.LeaderboardRef.Path = FindGroup(store, league, info.CurrentSeason, participant.CurrentDivision);

  auto board = Load<shared::FixedLeaderboard>(store, participant.LeaderboardRef.Path);
  if (!league.Divisions.empty())
    board.MaxSize = league.Divisions[static_cast<std::size_t>(participant.CurrentDivision)].ParticipantCount;
  const auto profile = player.Public();
  board.Entries.push_back({.UID = player.Id(), .Name = profile.PlayerName, .Avatar = profile.Avatar});
  board.EntryCount = static_cast<int>(board.Entries.size());
  Save(store, participant.LeaderboardRef.Path, board);
}

void Evaluate(DocumentStore& store, const LeagueDefinition& league, const LeagueInfo& info, int division,
              const Document& group) {
  auto board = shared::FromDocument<shared::FixedLeaderboard>(group.fields);
  const auto entries = board.GetOrderedEntries();
  const auto& rules = league.Divisions[static_cast<std::size_t>(division)];
  for (int rank = 0; rank < static_cast<int>(entries.size()); ++rank) {
    const auto& entry = entries[static_cast<std::size_t>(rank)];
    const std::string path = LeaguesConstants::GetParticipantInfoPath(RootPath, league.LeagueId, entry.UID);
    auto participant = Load<ParticipantInfo>(store, path);
    const auto status = shared::LeagueExtensions::GetPromotionStatus(rules, rank, board.EntryCount);
    shared::ParticipantInfoExtension::AddSeasonResult(
        participant, {info.CurrentSeason, division, rank, entry.Count, status, group.path,
                      shared::LeagueExtensions::GetRewardsForRank(rules, rank)});
    participant.CurrentDivision = shared::LeagueExtensions::GetDivisionByPromotionStatus(league, division, status);
    participant.CurrentScore = 0;
    participant.LeaderboardRef = {};
    Save(store, path, participant);

    const std::string profilePath = RootPath + "/PublicProfile/" + entry.UID;
    auto profile = Load<shared::PublicProfile>(store, profilePath);
    profile.LeagueDivision[league.LeagueId] = participant.CurrentDivision;
    Save(store, profilePath, profile);

    // A higher division makes the economy larger.
    const std::string privatePath = RootPath + "/PrivateProfile/" + entry.UID;
    auto own = Load<shared::PrivateProfile>(store, privatePath);
    own.EcoScalingTiers[league.EcoScalingGroupId] = participant.CurrentDivision;
    Save(store, privatePath, own);
  }
  board.WasProcessed = true;
  Save(store, group.path, board);
}

void EvaluateSeason(DocumentStore& store, const LeagueDefinition& league, const LeagueInfo& info) {
  for (int division = 0; division < static_cast<int>(league.Divisions.size()); ++division) {
    const auto boards = LeaguesConstants::GetLeaderboardPath(RootPath, league.LeagueId, info.CurrentSeason, division);
    for (const Document& group : store.ReadCollection(boards)) Evaluate(store, league, info, division, group);
  }
}

// The latest start day and hour that is not after `now`.
base::TimePoint LastStart(const LeagueDefinition& league, base::TimePoint now) {
  const auto today = std::chrono::floor<std::chrono::days>(now);
  const int weekday = static_cast<int>(std::chrono::weekday{today}.c_encoding());
  const base::TimePoint start =
      today - std::chrono::days{(weekday - league.StartDay + 7) % 7} + std::chrono::hours{league.StartHourUtc};
  return start <= now ? start : start - std::chrono::weeks{1};
}

}  // namespace

void CountLeaguePoints(DocumentStore& store, const GameDesign& design, const Player& player, const shared::Item& points,
                       base::TimePoint now) {
  for (const LeagueDefinition& league : design.Leagues) {
    const auto info = Load<LeagueInfo>(store, LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId));
    const bool counts = league.CountItem == points.Id && info.IsRunning(now);
    if (!counts || player.Public().Level < league.MinLevel) continue;
    const std::string path = LeaguesConstants::GetParticipantInfoPath(RootPath, league.LeagueId, player.Id());
    auto participant = Load<ParticipantInfo>(store, path);
    if (participant.LeaderboardRef.Path.empty()) Join(store, league, info, player, participant);
    participant.CurrentScore = std::max(shared::AddAmounts(participant.CurrentScore, points.Amount), 0);
    participant.LastContribution = now;
    Save(store, path, participant);

    auto board = Load<shared::FixedLeaderboard>(store, participant.LeaderboardRef.Path);
    for (auto& entry : board.Entries)
      if (entry.UID == player.Id()) entry.Count = participant.CurrentScore;
    Save(store, participant.LeaderboardRef.Path, board);
  }
}

void TurnLeagueSeasons(DocumentStore& store, const GameDesign& design, base::TimePoint now) {
  for (const LeagueDefinition& league : design.Leagues) {
    const std::string path = LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId);
    auto info = Load<LeagueInfo>(store, path);
    if (now < info.EndTime || league.Runtime <= 0) continue;
    if (info.CurrentSeason > 0) {
      EvaluateSeason(store, league, info);
      const std::string historyPath = LeaguesConstants::GetLeagueHistoryInfosPath(RootPath, league.LeagueId);
      auto history = Load<shared::LeagueHistoryInfos>(store, historyPath);
      shared::LeagueHistoryInfosExtension::AddHistoryInfo(history, {info.CurrentSeason, info.StartTime, info.EndTime});
      Save(store, historyPath, history);
    }
    info.LeagueId = league.LeagueId;
    info.LastEvaluatedSeason = info.CurrentSeason++;
    info.StartTime = LastStart(league, now);
    info.EndTime = info.StartTime + std::chrono::hours{league.Runtime};
    // A season shorter than a week leaves days without one.
    if (info.EndTime <= now) {
      info.StartTime += std::chrono::weeks{1};
      info.EndTime += std::chrono::weeks{1};
    }
    Save(store, path, info);
  }
}

}  // namespace service
