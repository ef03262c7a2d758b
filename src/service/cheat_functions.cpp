#include "service/cheat_functions.h"

#include <algorithm>

#include "service/leagues.h"
#include "shared/domains/leagues.h"

namespace service {

CheatFunctions::CheatFunctions(Functions& functions, const Ledger& gameLedger, const Tournaments& gameTournaments,
                               TournamentBoards& tournamentBoards, TournamentSchedule& tournamentSchedule)
    : ledger(gameLedger), tournaments(gameTournaments), boards(tournamentBoards), schedule(tournamentSchedule) {
  functions.Add<shared::CheatsRequests::AddRewards>(*this, &CheatFunctions::AddRewards);
  functions.Add<shared::CheatsRequests::SetInventoryFunction>(*this, &CheatFunctions::SetInventory);
  functions.Add<shared::CheatsRequests::SetLevel>(*this, &CheatFunctions::SetLevel);
  functions.Add<shared::CheatsRequests::FinishTimers>(*this, &CheatFunctions::FinishTimers);
  functions.Add<shared::CheatsRequests::JumpToNextSeason>(*this, &CheatFunctions::JumpToNextSeason);
  functions.Add<shared::CheatsRequests::ScheduleTournament>(*this, &CheatFunctions::ScheduleTournament);
  functions.Add<shared::CheatsRequests::FinishTournamentEarly>(*this, &CheatFunctions::FinishTournamentEarly);
  functions.Add<shared::CheatsRequests::CountToLeaderboard>(*this, &CheatFunctions::CountToLeaderboard);
}

shared::EmptyPayload CheatFunctions::AddRewards(UserId userId, Request<shared::CheatsRequests::AddRewards> request) {
  ledger.Open(userId).Credit(request.ItemsToAdd);
  return Done;
}

shared::EmptyPayload CheatFunctions::SetInventory(UserId userId,
                                                  Request<shared::CheatsRequests::SetInventoryFunction> request) {
  ledger.Open(userId).Save(shared::InventoryConstants::GetInventoryDocumentPath, shared::ItemContainer{request.Items});
  return Done;
}

shared::EmptyPayload CheatFunctions::SetLevel(UserId userId, Request<shared::CheatsRequests::SetLevel> request) {
  ledger.Open(userId).UpdatePublic([&](shared::PublicProfile& profile) {
    profile.Level = std::clamp(request.LevelToSet, 1, std::max(static_cast<int>(ledger.design.Levels.size()), 1));
    profile.Xp = 0;
  });
  return Done;
}

shared::EmptyPayload CheatFunctions::FinishTimers(UserId userId,
                                                  Request<shared::CheatsRequests::FinishTimers> request) {
  ledger.Open(userId).ForgetTimers(request.TimerToFinish);
  return Done;
}

shared::EmptyPayload CheatFunctions::JumpToNextSeason(UserId,
                                                      Request<shared::CheatsRequests::JumpToNextSeason> request) {
  CheckName(request.LeagueId, "a league");
  const std::string path = shared::LeaguesConstants::GetLeagueInfoPath(std::string(Root), request.LeagueId);
  if (!ledger.store.Contains(path)) RefuseData("Not a league");
  Update<shared::LeagueInfo>(ledger.store, path, [&](shared::LeagueInfo& info) { info.EndTime = ledger.Now(); });
  TurnLeagueSeasons(ledger.store, ledger.design, ledger.Now());
  return Done;
}

shared::EmptyPayload CheatFunctions::ScheduleTournament(UserId,
                                                        Request<shared::CheatsRequests::ScheduleTournament> request) {
  shared::Tournament tournament{.DefinitionId = request.DefinitionId,
                                .TrophyId = request.TrophyId,
                                .TeaseTime = request.TeaseTime.value_or(request.StartTime),
                                .StartTime = request.StartTime,
                                .EndTime = request.EndTime,
                                .LastJoinTime = request.EndTime,
                                .LastGameStartTime = request.EndTime};
  if (request.UseBufferTimes) TournamentSchedule::LeaveTimeToPlay(tournament);
  schedule.Add(tournament);
  return Done;
}

shared::EmptyPayload CheatFunctions::FinishTournamentEarly(
    UserId, Request<shared::CheatsRequests::FinishTournamentEarly> request) {
  schedule.EndEarly(request.TournamentId);
  return Done;
}

shared::EmptyPayload CheatFunctions::CountToLeaderboard(UserId,
                                                        Request<shared::CheatsRequests::CountToLeaderboard> request) {
  const auto& definition = tournaments.DefinitionOf(tournaments.Find(request.LeaderboardId).DefinitionId);
  CheckName(request.Uid, "a player");
  const Player player = ledger.Open(request.Uid);
  if (player.Public().PlayerName.empty()) RefuseData("There is no such player");
  boards.SetScore(request.LeaderboardId, player, request.Score, static_cast<int>(definition.Games.size()));
  return Done;
}

}  // namespace service
