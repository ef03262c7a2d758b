#pragma once

#include "service/ledger.h"
#include "shared/domains/leagues.h"
#include "shared/domains/tournaments.h"

namespace service {

// Tournaments from joining to the prize, and the prizes of leagues.
class TournamentFunctions {
 public:
  TournamentFunctions(Functions& functions, const Ledger& gameLedger);

  // Keeps one tournament of each kind announced or running.
  void Schedule();
  // Refuses who may not play for the tournament now, or not at this group of tables.
  void CheckGameStart(const std::string& userId, const std::string& tournamentId,
                      const std::string& tableGroupId) const;
  // Books a finished game: the player's progress and his place on the board.
  void CountGame(const std::string& userId, const std::string& tournamentId, int rank, int score,
                 const std::vector<shared::Item>& rewards);

 private:
  using Request = shared::TournamentsRequests::TournamentPayload;

  shared::EmptyPayload Assign(const std::string& userId, const Request& request);
  shared::EmptyPayload Join(const std::string& userId, const Request& request);
  shared::EmptyPayload Restart(const std::string& userId, const Request& request);
  shared::TournamentsRequests::FinishTournament::ResponsePayload Finish(const std::string& userId,
                                                                        const Request& request);
  shared::EmptyPayload Claim(const std::string& userId, const Request& request);
  shared::EmptyPayload ClaimSeason(const std::string& userId,
                                   const shared::LeagueRequests::ClaimSeasonEndReward::RequestPayload& request);

  const shared::TournamentDefinition& DefinitionOf(const std::string& definitionId) const;
  shared::Tournament FindTournament(const std::string& tournamentId) const;
  shared::TournamentProgress FindProgress(const std::string& userId, const std::string& tournamentId) const;

  const Ledger& ledger;
};

}  // namespace service
