#include "service/tournament_functions.h"

#include <algorithm>

#include "base/collections.h"
#include "shared/design/amounts.h"
#include "shared/design/item_list.h"
#include "shared/design/level_up_helper.h"
#include "shared/design/player_statistics.h"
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

std::string ProgressPath(const std::string& userId, const std::string& tournamentId) {
  return TournamentsConstants::GetParticipantProgressPath(RootPath, userId, tournamentId);
}

// The highest value of the player's latest tables, which decides his segment.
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

// Changes the player's progress towards a trophy.
template <class Change>
void UpdateTrophy(Player& player, const std::string& trophyId, Change change) {
  player.Update<shared::TrophyCollectionProgress>(
      shared::TrophyCollectionConstants::GetTrophyCollectionPath, [&](shared::TrophyCollectionProgress& collection) {
        auto trophy = std::find_if(collection.Trophies.begin(), collection.Trophies.end(),
                                   [&](const auto& one) { return one.TrophyId == trophyId; });
        if (trophy == collection.Trophies.end())
          trophy = collection.Trophies.insert(trophy, shared::TrophyProgress{.TrophyId = trophyId});
        change(*trophy);
      });
}

// Cups go into the trophy that the tournament is played for.
void Credit(Player& player, const GameDesign& design, const std::string& trophyId, std::vector<shared::Item> rewards) {
  const int cups = shared::ItemListExtensions::GetAmount(rewards, shared::ItemConstants::TournamentTrophy);
  std::erase_if(rewards, [](const auto& item) { return item.Id == shared::ItemConstants::TournamentTrophy; });
  player.Credit(rewards);
  const auto* definition = base::FindBy(design.TrophyCollection, &shared::TrophyDefinition::TrophyId, trophyId);
  if (cups == 0 || !definition) return;
  player.Count({{shared::MissionTypes::get_item,
                 cups,
                 {{shared::MissionTypeParameters::item_id, shared::ItemConstants::TournamentTrophy}}}});
  std::vector<int> thresholds;
  for (const auto& level : definition->Levels) thresholds.push_back(level.PointsToNextLevel);
  UpdateTrophy(player, trophyId, [&](shared::TrophyProgress& trophy) {
    const auto result = shared::LevelUpHelper::GetLevelUpResult(trophy.TrophyLevel.Level - 1, trophy.TrophyLevel.Points,
                                                                cups, thresholds);
    trophy.TrophyLevel = {result.NewLevel, result.NewPoints};
  });
}

}  // namespace

TournamentFunctions::TournamentFunctions(Functions& functions, const Ledger& gameLedger,
                                         const Tournaments& gameTournaments, TournamentBoards& tournamentBoards)
    : ledger(gameLedger), tournaments(gameTournaments), boards(tournamentBoards) {
  functions.Add<AssignTournament>(*this, &TournamentFunctions::Assign);
  functions.Add<JoinTournament>(*this, &TournamentFunctions::Join);
  functions.Add<RestartTournament>(*this, &TournamentFunctions::Restart);
  functions.Add<FinishTournament>(*this, &TournamentFunctions::Finish);
  functions.Add<ClaimTournamentReward>(*this, &TournamentFunctions::Claim);
  functions.Add<shared::LeagueRequests::ClaimSeasonEndReward>(*this, &TournamentFunctions::ClaimSeason);
}

const shared::TournamentGame& TournamentFunctions::NextGame(UserId userId, const std::string& tournamentId,
                                                            const shared::TicketData& table) const {
  const auto progress = FindProgress(userId, tournamentId);
  const auto& definition = tournaments.DefinitionOf(progress.DefinitionId);
  if (!progress.HasJoined || progress.GameProgresses.size() >= definition.Games.size())
    RefuseData("The player has no game left in this tournament");
  // Each segment has its own table.
  if (definition.TableGroupId != table.TableGroupId ||
      table.TableId != "table_" + std::to_string(progress.AssignedSegment + 1))
    RefuseData("The tournament is not played at this table");
  if (!TournamentExtensions::GameStartPossible(tournaments.Find(tournamentId), ledger.Now()))
    RefuseData("It is too late or too early for a game of this tournament");
  return definition.Games[progress.GameProgresses.size()];
}

std::vector<shared::Item> TournamentFunctions::CountGame(UserId userId, const std::string& tournamentId, int rank,
                                                         std::optional<int> score, base::TimePoint endTime) const {
  // A match may end long after its tournament; its other rewards still count.
  const auto fields = ledger.store.Read(ProgressPath(userId, tournamentId));
  if (!fields || tournaments.IsOver(tournamentId, endTime) || boards.IsFinal(tournamentId)) return {};
  auto progress = shared::FromDocument<TournamentProgress>(*fields);
  const auto& definition = tournaments.DefinitionOf(progress.DefinitionId);
  const std::size_t game = progress.GameProgresses.size();
  if (!progress.HasJoined || game >= definition.Games.size()) return {};
  const auto rewards = rank == 0 ? definition.Games[game].Rewards : std::vector<shared::Item>{};
  // However badly a game goes, it never pays to leave it.
  int points = definition.AbortMatchPoints;
  if (score) points = std::max(points, shared::AddAmounts(*score, ledger.design.TournamentScores.Bonus));
  progress.GameProgresses.push_back({rank, points, {rewards}});
  Save(ledger.store, ProgressPath(userId, tournamentId), progress);

  Player player = ledger.Open(userId);
  Credit(player, ledger.design, progress.TrophyId, rewards);
  boards.SetScore(tournamentId, player, TournamentExtensions::GetBestScore(progress),
                  TournamentExtensions::GetBestScoreGameCount(progress, static_cast<int>(definition.Games.size())));
  return rewards;
}

shared::EmptyPayload TournamentFunctions::Assign(UserId userId, Request<AssignTournament> request) {
  const Tournament tournament = tournaments.Find(request.TournamentId);
  const auto state = TournamentExtensions::GetState(&tournament, ledger.Now());
  if (state != shared::TournamentState::Teasing && state != shared::TournamentState::Running)
    RefuseData("The tournament is not open");
  // A player who was paid while the clock was ahead gets his games back.
  if (state == shared::TournamentState::Running) boards.BringUpToDate(request.TournamentId);
  const std::string path = ProgressPath(userId, request.TournamentId);
  if (ledger.store.Read(path)) return Done;
  TournamentProgress progress{.StartTime = tournament.StartTime,
                              .EndTime = tournament.EndTime,
                              .TrophyId = tournament.TrophyId,
                              .DefinitionId = tournament.DefinitionId};
  progress.AssignedSegment = TournamentExtensions::GetSegmentForValue(tournaments.DefinitionOf(tournament.DefinitionId),
                                                                      WeightOf(ledger.Open(userId).Private()));
  Save(ledger.store, path, progress);
  return Done;
}

shared::EmptyPayload TournamentFunctions::Join(UserId userId, Request<JoinTournament> request) {
  UpdateProgress(userId, request.TournamentId, [&](TournamentProgress& progress) {
    if (progress.HasJoined) return;
    const auto& definition = tournaments.DefinitionOf(progress.DefinitionId);
    Player player = ledger.Open(userId);
    if (player.Public().Level < definition.MinLevel) RefuseData("The tournament is not open for this level");
    if (!TournamentExtensions::JoinPossible(tournaments.Find(request.TournamentId), ledger.Now()))
      RefuseData("It is too late or too early to join");
    player.Pay(SegmentOf(definition, progress).EntryCost);
    progress.HasJoined = true;
    Count(ledger, userId, {Statistics::ListTournamentsStarted, Statistics::ListTournamentsStartedUnique});
  });
  return Done;
}

shared::EmptyPayload TournamentFunctions::Restart(UserId userId, Request<RestartTournament> request) {
  UpdateProgress(userId, request.TournamentId, [&](TournamentProgress& progress) {
    const auto& definition = tournaments.DefinitionOf(progress.DefinitionId);
    if (!TournamentExtensions::RestartPossible(tournaments.Find(request.TournamentId), ledger.Now()))
      RefuseData("It is too late to start again");
    const bool mayRestart = definition.MaxRestarts == 0 || progress.RestartCount < definition.MaxRestarts;
    if (progress.GameProgresses.empty() || !mayRestart) RefuseData("There is nothing to start again");
    if (IsPlaying(userId, request.TournamentId)) RefuseData("The last game is not settled yet");
    ledger.Open(userId).Pay(SegmentOf(definition, progress).RestartCost);
    progress.BestCompletedScore = TournamentExtensions::GetBestScore(progress);
    ++progress.RestartCount;
    progress.GameProgresses.clear();
    Count(ledger, userId, {Statistics::ListTournamentsStarted});
  });
  return Done;
}

bool TournamentFunctions::IsPlaying(UserId userId, const std::string& tournamentId) const {
  const auto tickets = LoadAll<shared::Ticket>(
      ledger.store, shared::MatchmakingConstants::GetTicketsCollectionPath(RootPath), userId + '-');
  return std::any_of(tickets.begin(), tickets.end(), [&](const auto& entry) {
    return !entry.second.Expired &&
           shared::TicketDataHelper::GetTicketDataString(
               entry.second.TicketData.Data, shared::TicketDataConstants::TournamentIdKey, "") == tournamentId;
  });
}

Reply<FinishTournament> TournamentFunctions::Finish(UserId userId, Request<FinishTournament> request) {
  auto progress = FindProgress(userId, request.TournamentId);
  if (progress.Result) return {*progress.Result};
  if (ledger.Now() <= progress.EndTime) RefuseData("The tournament still runs");
  if (!progress.HasJoined) {
    ledger.store.Remove(ProgressPath(userId, request.TournamentId));
    return {};
  }
  boards.BringUpToDate(request.TournamentId);
  // His last game may have been settled only now.
  progress = FindProgress(userId, request.TournamentId);
  progress.Result = Evaluate(userId, request.TournamentId, progress);
  const auto earlier = boards.EarlierResult(userId, request.TournamentId);
  const bool wasFirst = earlier && earlier->FinalRank == 0;
  if (progress.Result->FinalRank == 0 && !wasFirst) Count(ledger, userId, {Statistics::ListTournamentsWon});
  Save(ledger.store, ProgressPath(userId, request.TournamentId), progress);
  return {*progress.Result};
}

shared::TournamentResult TournamentFunctions::Evaluate(UserId userId, const std::string& tournamentId,
                                                       const TournamentProgress& progress) const {
  const auto& definition = tournaments.DefinitionOf(progress.DefinitionId);
  const auto board = boards.Read(tournamentId);
  const int rank = shared::TopLeaderboardExtensions::GetRankForUser(board, userId);
  shared::TournamentResult result{.HasJoined = true,
                                  .HasRanked = TournamentExtensions::HasAnyProgress(progress),
                                  .FinalRank = rank,
                                  .TotalRanks = board.MaxEntries};
  if (result.HasRanked) {
    result.FinalScore = TournamentExtensions::GetBestScore(progress);
    result.Rewards = TournamentExtensions::GetsPityPrize(progress, rank)
                         ? TournamentExtensions::GetScaledPityPrize(definition, progress.AssignedSegment)
                         : TournamentExtensions::GetScaledRewardForRank(definition, rank, progress.AssignedSegment);
    // What the player was paid too early isn't paid again.
    if (const auto earlier = boards.EarlierResult(userId, tournamentId))
      shared::ItemListExtensions::DeductItems(result.Rewards, earlier->Rewards);
  }
  return result;
}

shared::EmptyPayload TournamentFunctions::Claim(UserId userId, Request<ClaimTournamentReward> request) {
  const auto progress = FindProgress(userId, request.TournamentId);
  if (!progress.Result) RefuseData("There is no result yet");
  Player player = ledger.Open(userId);
  Credit(player, ledger.design, progress.TrophyId, progress.Result->Rewards);
  if (const int rank = progress.Result->FinalRank; rank >= 0) {
    UpdateTrophy(player, progress.TrophyId, [&](shared::TrophyProgress& trophy) {
      if (trophy.HighestRank < 0 || rank < trophy.HighestRank) trophy.HighestRank = rank;
    });
  }
  boards.Dismiss(userId, request.TournamentId, progress);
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
    // What the service knows counts, not what the app sent.
    rewards = result->Rewards;
    pending.erase(result);
  });
  ledger.Open(userId).Credit(rewards);
  return Done;
}

TournamentProgress TournamentFunctions::FindProgress(UserId userId, const std::string& tournamentId) const {
  CheckName(tournamentId, "a tournament");
  const auto fields = ledger.store.Read(ProgressPath(userId, tournamentId));
  if (!fields) RefuseData("The player has no part in this tournament");
  auto progress = shared::FromDocument<TournamentProgress>(*fields);
  const auto* definition = base::FindBy(ledger.design.Tournaments, &TournamentDefinition::Id, progress.DefinitionId);
  if (definition) TournamentExtensions::KeepSegment(*definition, progress);
  return progress;
}

template <class Change>
void TournamentFunctions::UpdateProgress(UserId userId, const std::string& tournamentId, Change change) const {
  auto progress = FindProgress(userId, tournamentId);
  change(progress);
  Save(ledger.store, ProgressPath(userId, tournamentId), progress);
}

}  // namespace service
