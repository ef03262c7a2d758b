#pragma once

#include "service/tournament_schedule.h"
#include "shared/domains/cheats.h"

namespace service {

// Functions that set things up for a developer who wants to see a certain screen. Only in services that allow cheats.
class CheatFunctions {
 public:
  CheatFunctions(Functions& functions, const Ledger& gameLedger, const Tournaments& gameTournaments,
                 TournamentBoards& tournamentBoards, TournamentSchedule& tournamentSchedule);

 private:
  shared::EmptyPayload AddRewards(UserId userId, Request<shared::CheatsRequests::AddRewards> request);
  shared::EmptyPayload SetInventory(UserId userId, Request<shared::CheatsRequests::SetInventoryFunction> request);
  shared::EmptyPayload SetLevel(UserId userId, Request<shared::CheatsRequests::SetLevel> request);
  shared::EmptyPayload FinishTimers(UserId userId, Request<shared::CheatsRequests::FinishTimers> request);
  shared::EmptyPayload JumpToNextSeason(UserId userId, Request<shared::CheatsRequests::JumpToNextSeason> request);
  shared::EmptyPayload ScheduleTournament(UserId userId, Request<shared::CheatsRequests::ScheduleTournament> request);
  shared::EmptyPayload FinishTournamentEarly(UserId userId,
                                             Request<shared::CheatsRequests::FinishTournamentEarly> request);
  shared::EmptyPayload CountToLeaderboard(UserId userId, Request<shared::CheatsRequests::CountToLeaderboard> request);

  const Ledger& ledger;
  const Tournaments& tournaments;
  TournamentBoards& boards;
  TournamentSchedule& schedule;
};

}  // namespace service
