#pragma once

#include "service/tournament_boards.h"
#include "shared/domains/leagues.h"
#include "shared/domains/matchmaking.h"

namespace service {

// Tournaments from joining to the prize, and the prizes of leagues.
class TournamentFunctions {
 public:
  TournamentFunctions(Functions& functions, const Ledger& gameLedger, const Tournaments& gameTournaments,
                      TournamentBoards& tournamentBoards);

  // The player's next game. Throws Refusal when he can't play for the tournament now, or not at this table.
  const shared::TournamentGame& NextGame(UserId userId, const std::string& tournamentId,
                                         const shared::TicketData& table) const;
  bool IsOver(const std::string& tournamentId) const { return tournaments.IsOver(tournamentId); }
  // Books a game that ended at `endTime`: the player's progress, his place on the board, and his rewards if he won,
  // which it returns. Without a score he has left the game.
  std::vector<shared::Item> CountGame(UserId userId, const std::string& tournamentId, int rank,
                                      std::optional<int> score, base::TimePoint endTime) const;

 private:
  shared::EmptyPayload Assign(UserId userId, Request<shared::TournamentsRequests::AssignTournament> request);
  shared::EmptyPayload Join(UserId userId, Request<shared::TournamentsRequests::JoinTournament> request);
  shared::EmptyPayload Restart(UserId userId, Request<shared::TournamentsRequests::RestartTournament> request);
  Reply<shared::TournamentsRequests::FinishTournament> Finish(
      UserId userId, Request<shared::TournamentsRequests::FinishTournament> request);
  shared::EmptyPayload Claim(UserId userId, Request<shared::TournamentsRequests::ClaimTournamentReward> request);
  shared::EmptyPayload ClaimSeason(UserId userId, Request<shared::LeagueRequests::ClaimSeasonEndReward> request);

  shared::TournamentResult Evaluate(UserId userId, const std::string& tournamentId,
                                    const shared::TournamentProgress& progress) const;
  // True also while his last game of it isn't settled yet.
  bool IsPlaying(UserId userId, const std::string& tournamentId) const;
  shared::TournamentProgress FindProgress(UserId userId, const std::string& tournamentId) const;
  // `change` alters the progress in place. Throws Refusal when there is none.
  template <class Change>
  void UpdateProgress(UserId userId, const std::string& tournamentId, Change change) const;

  const Ledger& ledger;
  const Tournaments& tournaments;
  TournamentBoards& boards;
};

}  // namespace service
