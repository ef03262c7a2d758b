#include "service/tournament_functions.h"

#include <algorithm>

#include "shared/design/amounts.h"
#include "shared/design/level_up_helper.h"
#include "shared/design/player_statistics.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/trophies.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::TournamentsRequests;
using Statistics = shared::BasePlayerStatistics;
using shared::Tournament;
using shared::TournamentDefinition;
using shared::TournamentExtensions;
using shared::TournamentProgress;
using shared::TournamentsConstants;

const std::string RootPath(Root);
constexpr int BoardSize = 100;

std::string ProgressPath(const std::string& userId, const std::string& tournamentId) {
  return TournamentsConstants::GetParticipantProgressPath(RootPath, userId, tournamentId);
}

// Decides the band of stakes: what a player's tables were worth lately.
int WeightOf(const shared::PrivateProfile& profile) {
  const auto& values = profile.TableValueHistory;
  return values.empty() ? 0 : *std::max_element(values.begin(), values.end());
}

const shared::TournamentSegment& SegmentOf(const TournamentDefinition& definition, const TournamentProgress& progress) {
  const auto index = static_cast<std::size_t>(progress.AssignedSegment);
  if (index >= definition.Segments.size()) RefuseData("The player has no segment");
  return definition.Segments[index];
}

// Raises counters of the player's statistics.
void Count(const Ledger& ledger, const std::string& userId, std::initializer_list<const char*> counters) {
  ledger.Open(userId).UpdatePublic([&](shared::PublicProfile& profile) {
    for (const char* counter : counters) ++profile.Statistics[counter];
  });
}

void CreditTrophy(Player& player, const GameDesign& design, const std::string& trophyId, int points, int rank) {
  const auto definition = std::find_if(design.TrophyCollection.begin(), design.TrophyCollection.end(),
                                       [&](const auto& one) { return one.TrophyId == trophyId; });
  if (definition == design.TrophyCollection.end() || definition->Levels.empty()) return;
  std::vector<int> thresholds;
  for (const auto& level : definition->Levels) thresholds.push_back(level.PointsToNextLevel);
  std::vector<int> reached;
  player.Update<shared::TrophyCollectionProgress>(
      shared::TrophyCollectionConstants::GetTrophyCollectionPath, [&](shared::TrophyCollectionProgress& collection) {
        auto trophy = std::find_if(collection.Trophies.begin(), collection.Trophies.end(),
                                   [&](const auto& one) { return one.TrophyId == trophyId; });
        if (trophy == collection.Trophies.end())
          trophy = collection.Trophies.insert(trophy, shared::TrophyProgress{.TrophyId = trophyId});
        const auto result = shared::LevelUpHelper::GetLevelUpResult(trophy->TrophyLevel.Level - 1,
                                                                    trophy->TrophyLevel.Points, points, thresholds);
        trophy->TrophyLevel = {result.NewLevel, result.NewPoints};
        if (rank >= 0 && (trophy->HighestRank < 0 || rank < trophy->HighestRank)) trophy->HighestRank = rank;
        reached = result.NewLevels;
      });
  for (const int level : reached) player.Credit(definition->Levels[static_cast<std::size_t>(level - 1)].Rewards);
}

}  // namespace

TournamentFunctions::TournamentFunctions(Functions& functions, const Ledger& gameLedger) : ledger(gameLedger) {
  functions.Add<AssignTournament>(*this, &TournamentFunctions::Assign);
  functions.Add<JoinTournament>(*this, &TournamentFunctions::Join);
  functions.Add<RestartTournament>(*this, &TournamentFunctions::Restart);
  functions.Add<FinishTournament>(*this, &TournamentFunctions::Finish);
  functions.Add<ClaimTournamentReward>(*this, &TournamentFunctions::Claim);
  functions.Add<shared::LeagueRequests::ClaimSeasonEndReward>(*this, &TournamentFunctions::ClaimSeason);
}

void TournamentFunctions::Schedule() {
  const base::TimePoint now = ledger.Now();
  const std::string collection = TournamentsConstants::GetScheduledTournamentsCollectionPath(RootPath);
  const auto scheduled = LoadAll<Tournament>(ledger.store, collection);
  for (std::size_t index = 0; index < ledger.design.Tournaments.size(); ++index) {
    const TournamentDefinition& definition = ledger.design.Tournaments[index];
    const bool isThere = std::any_of(scheduled.begin(), scheduled.end(), [&](const auto& entry) {
      return entry.second.DefinitionId == definition.Id && now < entry.second.EndTime;
    });
    if (isThere) continue;
    // Announced for an hour, then two days to play; the last game has an hour to end.
    Tournament tournament{.DefinitionId = definition.Id, .TeaseTime = now, .StartTime = now + 1h, .EndTime = now + 49h};
    tournament.LastJoinTime = tournament.EndTime - 2h;
    tournament.LastGameStartTime = tournament.EndTime - 1h;
    const auto& trophies = ledger.design.TrophyCollection;
    if (!trophies.empty()) tournament.TrophyId = trophies[index % trophies.size()].TrophyId;
    const std::string id = definition.Id + '-' + std::to_string(base::ToUnixMilliseconds(now) / 1000);
    Save(ledger.store, TournamentsConstants::GetScheduledTournamentsPath(RootPath, id), tournament);
    Save(ledger.store, TournamentsConstants::GetLeaderboardPath(RootPath, id),
         shared::TopLeaderboard{.MaxEntries = BoardSize});
  }
}

const shared::TournamentGame& TournamentFunctions::NextGame(UserId userId, const std::string& tournamentId,
                                                            const shared::TicketData& table) const {
  const auto progress = FindProgress(userId, tournamentId);
  const auto& definition = DefinitionOf(progress.DefinitionId);
  if (!progress.HasJoined || progress.GameProgresses.size() >= definition.Games.size())
    RefuseData("The player has no game left in this tournament");
  // Each segment has its own table.
  if (definition.TableGroupId != table.TableGroupId ||
      table.TableId != "table_" + std::to_string(progress.AssignedSegment + 1))
    RefuseData("The tournament is not played at this table");
  if (!TournamentExtensions::GameStartPossible(FindTournament(tournamentId), ledger.Now()))
    RefuseData("It is too late or too early for a game of this tournament");
  return definition.Games[progress.GameProgresses.size()];
}

void TournamentFunctions::CountGame(UserId userId, const std::string& tournamentId, int rank, std::optional<int> score,
                                    const std::vector<shared::Item>& rewards) {
  // A match may end long after its tournament; its other rewards still count.
  const auto fields = ledger.store.Read(ProgressPath(userId, tournamentId));
  if (!fields) return;
  auto progress = shared::FromDocument<TournamentProgress>(*fields);
  const auto& definition = DefinitionOf(progress.DefinitionId);
  if (!progress.HasJoined || progress.Result || progress.GameProgresses.size() >= definition.Games.size()) return;
  progress.GameProgresses.push_back({rank, score.value_or(definition.AbortMatchPoints), {rewards}});
  Save(ledger.store, ProgressPath(userId, tournamentId), progress);

  const auto profile = ledger.Open(userId).Public();
  shared::TopLeaderboardEntry entry{.Uid = userId, .Name = profile.PlayerName, .Avatar = profile.Avatar};
  const int games = static_cast<int>(definition.Games.size());
  entry.ExtraInfo["GameCount"] = std::to_string(TournamentExtensions::GetBestScoreGameCount(progress, games));
  shared::TopLeaderboardExtensions::SetScore(entry, TournamentExtensions::GetBestScore(progress), ledger.Now(),
                                             ledger.Now());
  const std::string path = TournamentsConstants::GetLeaderboardPath(RootPath, tournamentId);
  Update<shared::TopLeaderboard>(ledger.store, path, [&](shared::TopLeaderboard& board) {
    std::erase_if(board.Entries, [&](const auto& other) { return other.Uid == userId; });
    board.Entries.push_back(entry);
    board.Entries = shared::TopLeaderboardExtensions::GetOrderedEntries(board);
    if (board.Entries.size() > BoardSize) board.Entries.resize(BoardSize);
  });
}

shared::EmptyPayload TournamentFunctions::Assign(UserId userId, Request<AssignTournament> request) {
  const Tournament tournament = FindTournament(request.TournamentId);
  const auto state = TournamentExtensions::GetState(&tournament, ledger.Now());
  if (state != shared::TournamentState::Teasing && state != shared::TournamentState::Running)
    RefuseData("The tournament is not open");
  const std::string path = ProgressPath(userId, request.TournamentId);
  if (ledger.store.Read(path)) return Done;
  TournamentProgress progress{.StartTime = tournament.StartTime,
                              .EndTime = tournament.EndTime,
                              .TrophyId = tournament.TrophyId,
                              .DefinitionId = tournament.DefinitionId};
  progress.AssignedSegment = TournamentExtensions::GetSegmentForValue(DefinitionOf(tournament.DefinitionId),
                                                                      WeightOf(ledger.Open(userId).Private()));
  Save(ledger.store, path, progress);
  return Done;
}

shared::EmptyPayload TournamentFunctions::Join(UserId userId, Request<JoinTournament> request) {
  UpdateProgress(userId, request.TournamentId, [&](TournamentProgress& progress) {
    if (progress.HasJoined) return;
    if (!TournamentExtensions::JoinPossible(FindTournament(request.TournamentId), ledger.Now()))
      RefuseData("It is too late or too early to join");
    ledger.Open(userId).Pay(SegmentOf(DefinitionOf(progress.DefinitionId), progress).EntryCost);
    progress.HasJoined = true;
    Count(ledger, userId, {Statistics::ListTournamentsStarted, Statistics::ListTournamentsStartedUnique});
  });
  return Done;
}

shared::EmptyPayload TournamentFunctions::Restart(UserId userId, Request<RestartTournament> request) {
  UpdateProgress(userId, request.TournamentId, [&](TournamentProgress& progress) {
    const auto& definition = DefinitionOf(progress.DefinitionId);
    if (!TournamentExtensions::RestartPossible(FindTournament(request.TournamentId), ledger.Now()))
      RefuseData("It is too late to start again");
    if (progress.GameProgresses.empty() || progress.RestartCount >= definition.MaxRestarts)
      RefuseData("There is nothing to start again");
    ledger.Open(userId).Pay(SegmentOf(definition, progress).RestartCost);
    progress.BestCompletedScore = TournamentExtensions::GetBestScore(progress);
    ++progress.RestartCount;
    progress.GameProgresses.clear();
    Count(ledger, userId, {Statistics::ListTournamentsStarted});
  });
  return Done;
}

Reply<FinishTournament> TournamentFunctions::Finish(UserId userId, Request<FinishTournament> request) {
  Reply<FinishTournament> reply;
  UpdateProgress(userId, request.TournamentId, [&](TournamentProgress& progress) {
    if (!progress.Result) {
      if (ledger.Now() <= progress.EndTime) RefuseData("The tournament still runs");
      progress.Result = Evaluate(userId, request.TournamentId, progress);
      if (progress.Result->FinalRank == 0) Count(ledger, userId, {Statistics::ListTournamentsWon});
    }
    reply.TournamentResult = *progress.Result;
  });
  return reply;
}

shared::TournamentResult TournamentFunctions::Evaluate(UserId userId, const std::string& tournamentId,
                                                       const TournamentProgress& progress) const {
  const auto& definition = DefinitionOf(progress.DefinitionId);
  const auto board =
      Load<shared::TopLeaderboard>(ledger.store, TournamentsConstants::GetLeaderboardPath(RootPath, tournamentId));
  const int rank = shared::TopLeaderboardExtensions::GetRankForUser(board, userId);
  shared::TournamentResult result{.HasJoined = progress.HasJoined,
                                  .HasRanked = TournamentExtensions::HasAnyProgress(progress),
                                  .FinalRank = rank,
                                  .TotalRanks = board.MaxEntries};
  if (result.HasRanked) {
    result.FinalScore = TournamentExtensions::GetBestScore(progress);
    result.Rewards = TournamentExtensions::GetsPityPrize(progress, rank)
                         ? TournamentExtensions::GetScaledPityPrize(definition, progress.AssignedSegment)
                         : TournamentExtensions::GetScaledRewardForRank(definition, rank, progress.AssignedSegment);
  }
  return result;
}

shared::EmptyPayload TournamentFunctions::Claim(UserId userId, Request<ClaimTournamentReward> request) {
  const auto progress = FindProgress(userId, request.TournamentId);
  if (!progress.Result) RefuseData("There is no result yet");
  Player player = ledger.Open(userId);
  std::vector<shared::Item> rewards;
  int trophyPoints = 0;
  for (const shared::Item& item : progress.Result->Rewards) {
    if (item.Id == shared::ItemConstants::TournamentTrophy) {
      trophyPoints = shared::AddAmounts(trophyPoints, item.Amount);
    } else {
      rewards.push_back(item);
    }
  }
  player.Credit(rewards);
  if (progress.Result->HasRanked)
    CreditTrophy(player, ledger.design, progress.TrophyId, trophyPoints, progress.Result->FinalRank);
  ledger.store.Remove(ProgressPath(userId, request.TournamentId));
  return Done;
}

shared::EmptyPayload TournamentFunctions::ClaimSeason(UserId userId,
                                                      Request<shared::LeagueRequests::ClaimSeasonEndReward> request) {
  CheckName(request.LeagueId, "a league");
  std::vector<shared::Item> rewards;
  const std::string path = shared::LeaguesConstants::GetParticipantInfoPath(RootPath, request.LeagueId, userId);
  Update<shared::ParticipantInfo>(ledger.store, path, [&](shared::ParticipantInfo& participant) {
    auto& pending = participant.PendingSeasonResults;
    const auto result = std::find(pending.begin(), pending.end(), request.SeasonResult);
    if (result == pending.end()) RefuseData("No reward waits for this season");
    // By what the service knows, not by what the app sent.
    rewards = result->Rewards;
    pending.erase(result);
  });
  ledger.Open(userId).Credit(rewards);
  return Done;
}

const TournamentDefinition& TournamentFunctions::DefinitionOf(const std::string& definitionId) const {
  const auto& all = ledger.design.Tournaments;
  const auto found = std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.Id == definitionId; });
  if (found == all.end()) RefuseData("There is no such tournament any more");
  return *found;
}

Tournament TournamentFunctions::FindTournament(const std::string& tournamentId) const {
  const auto fields = ledger.store.Read(TournamentsConstants::GetScheduledTournamentsPath(RootPath, tournamentId));
  if (!fields) RefuseData("There is no such tournament");
  return shared::FromDocument<Tournament>(*fields);
}

TournamentProgress TournamentFunctions::FindProgress(UserId userId, const std::string& tournamentId) const {
  CheckName(tournamentId, "a tournament");
  const auto fields = ledger.store.Read(ProgressPath(userId, tournamentId));
  if (!fields) RefuseData("The player has no part in this tournament");
  return shared::FromDocument<TournamentProgress>(*fields);
}

template <class Change>
void TournamentFunctions::UpdateProgress(UserId userId, const std::string& tournamentId, Change change) const {
  auto progress = FindProgress(userId, tournamentId);
  change(progress);
  Save(ledger.store, ProgressPath(userId, tournamentId), progress);
}

}  // namespace service
