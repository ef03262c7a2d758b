#include "service/leagues.h"

#include <algorithm>
#include <set>

#include "service/machine_players.h"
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

// A record that can't be read begins anew, so that it doesn't stop the others.
template <class Record>
Record LoadOrBegin(const DocumentStore& store, const std::string& path) {
  return LoadIfWhole<Record>(store, path).value_or(Record{});
}

struct Group {
  int division = 0;
  std::string path;
  shared::FixedLeaderboard board;
};

int LastDivisionOf(const LeagueDefinition& league) {
  return static_cast<int>(league.Divisions.size()) - 1;
}

// The groups of a season, including those of divisions that the design no longer has.
std::vector<Group> GroupsOf(const DocumentStore& store, const LeagueDefinition& league, int season) {
  // Higher than any league has had.
  constexpr int HighestDivision = 20;
  std::vector<Group> groups;
  if (league.Divisions.empty()) return groups;
  for (int division = 0; division <= std::max(LastDivisionOf(league), HighestDivision); ++division) {
    const auto boards = LeaguesConstants::GetLeaderboardPath(RootPath, league.LeagueId, season, division);
    for (auto& [path, board] : LoadAll<shared::FixedLeaderboard>(store, boards))
      groups.push_back({division, path, std::move(board)});
  }
  return groups;
}

// Changes one record of a player. If it can't be read, he still gets everything else.
template <class Record, class Change>
void AttemptUpdate(DocumentStore& store, const std::string& path, Change change) {
  Attempt(store, path, [&] { Update<Record>(store, path, change); });
}

void ShowDivision(DocumentStore& store, const LeagueDefinition& league, const std::string& userId, int division) {
  AttemptUpdate<shared::PublicProfile>(
      store, shared::PlayerProfileConstants::GetPublicProfileDocumentPath(RootPath, userId),
      [&](shared::PublicProfile& profile) { profile.LeagueDivision[league.LeagueId] = division; });
}

int UsualPoints(const GameDesign& design, int division) {
  const auto& usual = design.MachinePlayers.LeaguePoints;
  return usual.empty() ? 0 : usual[std::min(static_cast<std::size_t>(division), usual.size() - 1)];
}

// Updates the names and scores of a group's made-up players. True when that changed anything.
bool MoveMachinePlayers(const GameDesign& design, const std::string& path, int division, double share,
                        shared::FixedLeaderboard& board) {
  const auto before = board;
  for (auto& entry : board.Entries) {
    if (!MachinePlayers::IsOne(entry.UID)) continue;
    entry.Name = MachinePlayers::NameOf(design, entry.UID);
    entry.Count = MachinePlayers::PointsAt(path + entry.UID, UsualPoints(design, division), share);
  }
  return board != before;
}

auto FindWeakestMachinePlayer(shared::FixedLeaderboard& board) {
  auto weakest = board.Entries.end();
  for (auto entry = board.Entries.begin(); entry != board.Entries.end(); ++entry) {
    if (!MachinePlayers::IsOne(entry->UID)) continue;
    if (weakest == board.Entries.end() || entry->Count < weakest->Count) weakest = entry;
  }
  return weakest;
}

// The group with a seat for a human, or a new one.
std::string FindGroup(const DocumentStore& store, const LeagueDefinition& league, int season, int division) {
  const std::string boards = LeaguesConstants::GetLeaderboardPath(RootPath, league.LeagueId, season, division);
  auto groups = LoadAll<shared::FixedLeaderboard>(store, boards);
  for (auto& [path, board] : groups)
    if (board.EntryCount < board.MaxSize || FindWeakestMachinePlayer(board) != board.Entries.end()) return path;
  for (std::size_t number = groups.size() + 1;; ++number) {
    std::string path = boards + "/group_" + std::to_string(number);
    if (!store.Contains(path)) return path;
  }
}

// Takes those of the division first, then the nearest ones, who move there. Nobody leaves a group of another division.
void FillWithMachinePlayers(DocumentStore& store, const LeagueDefinition& league, int season, int division,
                            const std::string& path, shared::FixedLeaderboard& board) {
  std::set<std::string> busy;
  for (const Group& group : GroupsOf(store, league, season))
    if (group.division != division)
      for (const auto& entry : group.board.Entries) busy.insert(entry.UID);
  struct Candidate {
    std::string id;
    shared::PublicProfile profile;
    int distance = 0;
  };
  std::vector<Candidate> candidates;
  for (const std::string& id : MachinePlayers::Pick(path, MachinePlayers::Count)) {
    if (busy.contains(id)) continue;
    auto profile = LoadIfWhole<shared::PublicProfile>(
        store, shared::PlayerProfileConstants::GetPublicProfileDocumentPath(RootPath, id));
    if (!profile) continue;
    const int distance = std::abs(profile->LeagueDivision[league.LeagueId] - division);
    candidates.push_back({id, std::move(*profile), distance});
  }
  std::ranges::stable_sort(candidates, {}, &Candidate::distance);
  for (const auto& [id, profile, distance] : candidates) {
    if (static_cast<int>(board.Entries.size()) >= board.MaxSize) return;
    board.Entries.push_back({.UID = id, .Name = profile.PlayerName, .Avatar = profile.Avatar});
    if (distance > 0) ShowDivision(store, league, id, division);
  }
}

void Join(DocumentStore& store, const GameDesign& design, const LeagueDefinition& league, const LeagueInfo& info,
          const Player& player, base::TimePoint now, ParticipantInfo& participant) {
  const int division = std::clamp(participant.CurrentDivision, 0, std::max(LastDivisionOf(league), 0));
  participant.CurrentDivision = division;
  participant.CurrentScore = 0;
  participant.LastContributionSeason = info.CurrentSeason;
  const std::string path = FindGroup(store, league, info.CurrentSeason, division);
  participant.LeaderboardRef.Path = path;

  Update<shared::FixedLeaderboard>(store, path, [&](shared::FixedLeaderboard& board) {
    if (!league.Divisions.empty())
      board.MaxSize = league.Divisions[static_cast<std::size_t>(division)].ParticipantCount;
    if (board.Entries.empty()) FillWithMachinePlayers(store, league, info.CurrentSeason, division, path, board);
    MoveMachinePlayers(design, path, division, MachinePlayers::ShareOf(info.StartTime, info.EndTime, now), board);
    const auto seat = FindWeakestMachinePlayer(board);
    if (seat != board.Entries.end()) board.Entries.erase(seat);
    const auto profile = player.Public();
    // He is still in the group if only his own record was lost.
    std::erase_if(board.Entries, [&player](const auto& entry) { return entry.UID == player.Id(); });
    board.Entries.push_back({.UID = player.Id(), .Name = profile.PlayerName, .Avatar = profile.Avatar});
    board.EntryCount = static_cast<int>(board.Entries.size());
  });
}

// Gives one player his result, and the division that it leads to.
void GiveSeasonResult(DocumentStore& store, const LeagueDefinition& league, const std::string& userId,
                      const shared::SeasonResult& result) {
  const int division =
      shared::LeagueExtensions::GetDivisionByPromotionStatus(league, result.Division, result.PromotionStatus);
  ShowDivision(store, league, userId, division);
  if (MachinePlayers::IsOne(userId)) return;
  const std::string path = LeaguesConstants::GetParticipantInfoPath(RootPath, league.LeagueId, userId);
  PutAsideIfDamaged<ParticipantInfo>(store, path);
  auto participant = Load<ParticipantInfo>(store, path);
  shared::ParticipantInfoExtension::AddSeasonResult(participant, result);
  participant.CurrentDivision = division;
  participant.CurrentScore = 0;
  participant.LeaderboardRef = {};
  Save(store, path, participant);
  // Some packs bring more in a higher division.
  AttemptUpdate<shared::PrivateProfile>(
      store, shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(RootPath, userId),
      [&](shared::PrivateProfile& own) { own.EcoScalingTiers[league.EcoScalingGroupId] = division; });
}

void Evaluate(DocumentStore& store, const GameDesign& design, const LeagueDefinition& league, const LeagueInfo& info,
              int division, const std::string& path, shared::FixedLeaderboard board) {
  MoveMachinePlayers(design, path, division, 1, board);
  // Who played in a division that the design has lost counts as a player of the last one.
  division = std::min(division, LastDivisionOf(league));
  const auto entries = board.GetOrderedEntries();
  const auto& rules = league.Divisions[static_cast<std::size_t>(division)];
  for (int rank = 0; rank < static_cast<int>(entries.size()); ++rank) {
    const auto& entry = entries[static_cast<std::size_t>(rank)];
    const auto status = shared::LeagueExtensions::GetPromotionStatus(rules, rank, board.EntryCount);
    Attempt(store, "League result of " + entry.UID, [&] {
      GiveSeasonResult(store, league, entry.UID,
                       {info.CurrentSeason, division, rank, entry.Count, status, path,
                        shared::LeagueExtensions::GetRewardsForRank(rules, rank)});
    });
  }
  board.WasProcessed = true;
  Save(store, path, board);
}

void EvaluateSeason(DocumentStore& store, const GameDesign& design, const LeagueDefinition& league,
                    const LeagueInfo& info) {
  for (const auto& [division, path, board] : GroupsOf(store, league, info.CurrentSeason))
    if (!board.WasProcessed) Evaluate(store, design, league, info, division, path, board);
}

void AddToHistory(DocumentStore& store, const LeagueDefinition& league, const LeagueInfo& info) {
  const std::string path = LeaguesConstants::GetLeagueHistoryInfosPath(RootPath, league.LeagueId);
  auto history = LoadOrBegin<shared::LeagueHistoryInfos>(store, path);
  shared::LeagueHistoryInfosExtension::AddHistoryInfo(history, {info.CurrentSeason, info.StartTime, info.EndTime});
  Save(store, path, history);
}

// The season goes on for the made-up players too.
void PlayOn(DocumentStore& store, const GameDesign& design, const LeagueDefinition& league, const LeagueInfo& info,
            base::TimePoint now) {
  const double share = MachinePlayers::ShareOf(info.StartTime, info.EndTime, now);
  for (auto& [division, path, board] : GroupsOf(store, league, info.CurrentSeason))
    if (MoveMachinePlayers(design, path, division, share, board)) Save(store, path, board);
}

struct SeasonTime {
  base::TimePoint start, end;
};

// The latest start day and hour that is not after `now`.
base::TimePoint LastStart(const LeagueDefinition& league, base::TimePoint now) {
  const auto today = std::chrono::floor<std::chrono::days>(now);
  const int weekday = static_cast<int>(std::chrono::weekday{today}.c_encoding());
  const base::TimePoint start =
      today - std::chrono::days{(weekday - league.StartDay + 7) % 7} + std::chrono::hours{league.StartHourUtc};
  return start <= now ? start : start - std::chrono::weeks{1};
}

// The running season, or the next one on a day without any: seasons can be shorter than a week.
SeasonTime SeasonAt(const LeagueDefinition& league, base::TimePoint now) {
  base::TimePoint start = LastStart(league, now);
  if (start + std::chrono::hours{league.Runtime} <= now) start += std::chrono::weeks{1};
  return {start, start + std::chrono::hours{league.Runtime}};
}

// Where CorrectSeason() keeps a season as it was, with its own times.
std::string OriginalSeasonPath(const LeagueDefinition& league) {
  return LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId) + "PutOff";
}

// A season from the future began while the clock was ahead: it gets today's times. If its own times come after all, the
// clock was behind instead, and it gets them back.
void CorrectSeason(DocumentStore& store, const LeagueDefinition& league, const SeasonTime& today, base::TimePoint now,
                   LeagueInfo& info) {
  const auto original = LoadOrBegin<LeagueInfo>(store, OriginalSeasonPath(league));
  const bool hasCome = original.CurrentSeason == info.CurrentSeason && original.IsRunning(now);
  const SeasonTime time = hasCome ? SeasonTime{original.StartTime, original.EndTime} : today;
  if (hasCome ? info.EndTime == time.end : info.EndTime <= time.end) return;
  if (!hasCome) Save(store, OriginalSeasonPath(league), info);
  info.StartTime = time.start;
  info.EndTime = time.end;
  Save(store, LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId), info);
}

// The last season that anything is known of. It may have been closed already.
int FindLastSeason(const DocumentStore& store, const LeagueDefinition& league) {
  int season = 1;
  const auto history = LoadOrBegin<shared::LeagueHistoryInfos>(
      store, LeaguesConstants::GetLeagueHistoryInfosPath(RootPath, league.LeagueId));
  for (const auto& earlier : history.Entries) season = std::max(season, earlier.SeasonId + 1);
  const std::string participants = LeaguesConstants::GetLeagueRootPath(RootPath, league.LeagueId) + "/Participants";
  for (const auto& [path, participant] : LoadAll<ParticipantInfo>(store, participants))
    season = std::max(season, participant.LastContributionSeason);
  return season;
}

// A season whose record can't be read counts as over.
LeagueInfo LoadSeason(const DocumentStore& store, const LeagueDefinition& league, base::TimePoint now) {
  const std::string path = LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId);
  if (!store.Contains(path)) return {};
  if (const auto info = LoadIfWhole<LeagueInfo>(store, path)) return *info;
  return {.StartTime = now, .EndTime = now, .CurrentSeason = FindLastSeason(store, league)};
}

void RenameIn(DocumentStore& store, const std::string& path, const Player& player) {
  auto group = LoadIfWhole<shared::FixedLeaderboard>(store, path);
  if (!group) return;
  const auto profile = player.Public();
  for (auto& entry : group->Entries) {
    if (entry.UID != player.Id()) continue;
    entry.Name = profile.PlayerName;
    entry.Avatar = profile.Avatar;
  }
  Save(store, path, *group);
}

}  // namespace

bool IsInLeague(const DocumentStore& store, const GameDesign& design, const Player& player, base::TimePoint now) {
  return std::any_of(design.Leagues.begin(), design.Leagues.end(), [&](const LeagueDefinition& league) {
    return player.Public().Level >= league.MinLevel && LoadSeason(store, league, now).IsRunning(now);
  });
}

void CountLeaguePoints(DocumentStore& store, const GameDesign& design, const Player& player, const shared::Item& points,
                       base::TimePoint now) {
  for (const LeagueDefinition& league : design.Leagues) {
    const auto info = Load<LeagueInfo>(store, LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId));
    const bool counts = league.CountItem == points.Id && info.IsRunning(now);
    if (!counts || player.Public().Level < league.MinLevel) continue;
    const std::string path = LeaguesConstants::GetParticipantInfoPath(RootPath, league.LeagueId, player.Id());
    std::string board;
    int score = 0;
    Update<ParticipantInfo>(store, path, [&](ParticipantInfo& participant) {
      const bool isNew =
          participant.LeaderboardRef.Path.empty() || participant.LastContributionSeason != info.CurrentSeason;
      if (isNew) Join(store, design, league, info, player, now, participant);
      participant.CurrentScore = std::max(shared::AddAmounts(participant.CurrentScore, points.Amount), 0);
      participant.LastContribution = now;
      board = participant.LeaderboardRef.Path;
      score = participant.CurrentScore;
    });
    Update<shared::FixedLeaderboard>(store, board, [&](shared::FixedLeaderboard& group) {
      for (auto& entry : group.Entries)
        if (entry.UID == player.Id()) entry.Count = score;
    });
  }
}

void RenameInLeagues(DocumentStore& store, const GameDesign& design, const Player& player) {
  for (const LeagueDefinition& league : design.Leagues) {
    const auto participant = LoadOrBegin<ParticipantInfo>(
        store, LeaguesConstants::GetParticipantInfoPath(RootPath, league.LeagueId, player.Id()));
    RenameIn(store, participant.LeaderboardRef.Path, player);
    // He has yet to see how these seasons ended.
    for (const auto& result : participant.PendingSeasonResults) RenameIn(store, result.LeaderboardRefPath, player);
  }
}

void ShowWhereMachinePlayersPlay(DocumentStore& store, const GameDesign& design) {
  for (const LeagueDefinition& league : design.Leagues) {
    const auto info = LoadOrBegin<LeagueInfo>(store, LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId));
    for (const auto& [division, path, board] : GroupsOf(store, league, info.CurrentSeason))
      for (const auto& entry : board.Entries)
        if (MachinePlayers::IsOne(entry.UID)) ShowDivision(store, league, entry.UID, division);
  }
}

void TurnLeagueSeasons(DocumentStore& store, const GameDesign& design, base::TimePoint now) {
  for (const LeagueDefinition& league : design.Leagues) {
    const std::string path = LeaguesConstants::GetLeagueInfoPath(RootPath, league.LeagueId);
    LeagueInfo info = LoadSeason(store, league, now);
    const SeasonTime today = SeasonAt(league, now);
    if (league.Runtime > 0) CorrectSeason(store, league, today, now, info);
    if (now < info.EndTime || league.Runtime <= 0) {
      PlayOn(store, design, league, info, now);
      continue;
    }
    if (info.CurrentSeason > 0) {
      EvaluateSeason(store, design, league, info);
      AddToHistory(store, league, info);
    }
    info.LeagueId = league.LeagueId;
    info.LastEvaluatedSeason = info.CurrentSeason++;
    info.StartTime = today.start;
    info.EndTime = today.end;
    Save(store, path, info);
  }
}

}  // namespace service
