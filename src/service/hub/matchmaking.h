#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "service/hub/match.h"
#include "service/ledger.h"
#include "service/tournament_functions.h"
#include "shared/domains/matchmaking.h"

namespace service {

// From the table that a player taps to the settlement of his match.
class Matchmaking {
 public:
  Matchmaking(Functions& functions, const Ledger& gameLedger, Alarms& serviceAlarms,
              TournamentFunctions& tournamentBooks, const MatchHosts& matchHosts, std::string serviceVersion,
              bool areCheatsAllowed);

  // The match where this user has a seat; null for strangers.
  Match* FindMatch(const std::string& matchId, const std::string& userId);

  // Goes on with the searches that the last stop of the service interrupted.
  void Resume();
  // Settles the tickets that their players forgot.
  void CleanUp();

 private:
  using Id = const std::string&;
  using Resolve = shared::MatchMakingRequests::ResolveTicket;

  shared::MatchMakingRequests::CreateTicket::ResponsePayload CreateTicket(
      Id userId, const shared::MatchMakingRequests::CreateTicket::RequestPayload& request);
  Resolve::ResponsePayload ResolveTicket(Id userId, const Resolve::RequestPayload& request);
  shared::MatchMakingRequests::GetMatch::ResponsePayload GetMatch(
      Id userId, const shared::MatchMakingRequests::GetMatch::RequestPayload& request);

  // Who waits for the same kind of table.
  struct Party {
    std::vector<std::string> ticketIds;
    Alarm start;
  };
  std::vector<shared::Ticket> OpenTickets() const;
  void Search(const shared::Ticket& ticket);
  void StartMatch(const std::string& kind);
  shared::Match MakeMatch(const std::vector<shared::Ticket>& tickets) const;

  shared::TicketResolveType Judge(const shared::Ticket& ticket, const Resolve::RequestPayload& request, Match* match);
  std::vector<shared::Item> Reward(const shared::Ticket& ticket, const shared::Match& match);

  const Ledger& ledger;
  Alarms& alarms;
  TournamentFunctions& tournaments;
  const MatchHosts& hosts;
  std::string version;
  bool allowsCheats;
  std::map<std::string, Party> parties;
  std::map<std::string, std::shared_ptr<Match>> matches;
};

}  // namespace service
