#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "service/hub/match.h"
#include "service/hub/settlement.h"
#include "service/hub/ticket_maker.h"
#include "service/ledger.h"
#include "service/open_apps.h"
#include "service/tournament_functions.h"

namespace service {

// What matchmaking knows of the service around it.
struct MatchSettings {
  const MatchHosts& hosts;
  std::string version;
  bool allowsCheats = false;
};

// From the table that a player taps to the settlement of his match.
class Matchmaking {
 public:
  Matchmaking(Functions& functions, const Ledger& gameLedger, Alarms& serviceAlarms, OpenApps& openApps,
              TournamentFunctions& tournamentBooks, MatchSettings matchSettings);

  // The running match where this user has a seat; null for strangers.
  Match* FindMatch(const std::string& matchId, const std::string& userId);
  bool HasRunningMatch() const;

  // Goes on with the searches that the last stop of the service interrupted.
  void Resume();
  // Settles forgotten tickets, but not those of a match that is still played, whatever the clock says, nor of one that
  // was lost when the service stopped: its players are paid back when they return.
  void CleanUp();

 private:
  using Resolve = shared::MatchMakingRequests::ResolveTicket;

  Reply<shared::MatchMakingRequests::CreateTicket> CreateTicket(
      const FunctionCall& call, Request<shared::MatchMakingRequests::CreateTicket> request);
  Reply<Resolve> ResolveForApp(UserId userId, Request<Resolve> request);
  Reply<Resolve> ResolveTicket(UserId userId, Request<Resolve> request);
  Reply<shared::MatchMakingRequests::GetMatch> GetMatch(const FunctionCall& call,
                                                        Request<shared::MatchMakingRequests::GetMatch> request);

  struct Seeker {
    std::string ticketId;
    base::Duration start;
    // With whom he has just played, if he wants another game.
    std::vector<std::string> friends;
  };
  // Players who wait for the same kind of table.
  struct Party {
    std::vector<Seeker> seekers;
    Alarm start;
  };
  // A player's apps that search, or ask him whether he wants to go back to his table. His other windows don't.
  struct SearchingApps {
    // Empty while they aren't known, as after a restart of the service: then it may be any.
    std::set<std::string> runIds;
    // Set when any of his apps was closed.
    Alarm end;
    // Set when he has given his search up.
    Alarm cancellation;
  };
  // The calling app searches for a table, or asks its player whether he wants to go back to his.
  void NoteApp(const FunctionCall& call);
  // One of the player's apps was closed. Ends his search unless, in a moment, an app that searches is open.
  void OnAppClosed(const std::string& userId);
  // Repeats the call by which an app gives its search up, until that is saved. On a full disk the app goes home all the
  // same, and its player would lose his stake at a table that he never sees.
  void MakeSureSearchEnds(const std::string& userId, const Resolve::RequestPayload& request);
  TableOffer OfferFor(UserId userId, const shared::TicketData& wishes) const;
  // Why this ticket can't be played; empty when it can.
  std::string FindObstacle(const shared::Ticket& ticket) const;
  // Throws Refusal while the player still sits at a table.
  void SettleOldTickets(UserId userId);
  void Search(const shared::Ticket& ticket);
  // A search that was given up takes no seat, and makes nobody else's shorter.
  void DropGivenUp(Party& party) const;
  std::vector<std::string> TakeFriendsOf(const shared::Ticket& ticket);
  void WaitForOthers(const std::string& partyName);
  bool HasWaitedEnough(const Party& party) const;
  // Those who could still come to a table.
  std::set<std::string_view> FreePlayers() const;
  void StartMatch(const std::string& partyName);
  // Both return false if that can't be saved.
  bool EndSearchOf(const std::string& userId);
  bool GiveUp(const std::string& ticketId);
  void Assign(const std::vector<Seeker>& seekers);
  std::optional<skat::PointPrice> PriceOfPoints(const shared::Ticket& ticket) const;
  shared::Match MakeMatch(const std::vector<shared::Ticket>& tickets, std::vector<std::string> names) const;
  // The match is over, or can't go on.
  void OnMatchEnded(shared::Match& match);
  void SaveResult(const shared::Match& match);
  // Settles the player's loss at once, however the agent in his place plays on.
  void OnSeatLost(const shared::Match& match, const std::string& userId);
  // Whether it is time to settle the ticket without its player.
  bool IsDue(const shared::Ticket& ticket) const;
  // After a match was settled without its player: keeps his ticket, marked as expired, to tell him the result when he
  // comes back. `rewards` are those that he has already got; empty if he lost his seat.
  void KeepUntilPlayerReturns(shared::Ticket ticket, std::map<std::string, std::vector<shared::Item>> rewards);

  void Settle(const shared::Ticket& ticket, Request<Resolve> request, Reply<Resolve>& reply);
  bool HasStarted(const shared::Ticket& ticket);
  bool IsOver(const shared::Ticket& ticket);
  void Leave(const shared::Ticket& ticket);
  void ForgetWhenSettled(const shared::Match& match);
  std::vector<std::string> OpenTicketsOf(const shared::Match& match) const;
  bool IsSettled(const shared::Match& match) const { return OpenTicketsOf(match).empty(); }

  // The match as it is now, or as it ended; none for strangers and when it was lost with the service.
  std::optional<shared::Match> RecordOf(const std::string& matchId, const std::string& userId);
  shared::TicketResolveType Judge(const shared::Ticket& ticket, Request<Resolve> request,
                                  const std::optional<shared::Match>& match);

  const Ledger& ledger;
  Alarms& alarms;
  const OpenApps& apps;
  TournamentFunctions& tournaments;
  const MatchSettings settings;
  const Settlement settlement;
  // By kind of table while others can join, then by the ticket that completed the party.
  std::map<std::string, Party> parties;
  std::map<std::string, std::shared_ptr<Match>> matches;
  // By player, until his next search: who sat at his last table to the end.
  std::map<std::string, std::vector<std::string>> lastTables;
  // By player.
  std::map<std::string, SearchingApps> searchingApps;
  // Tickets whose search was given up before the match started. If that can't be saved, as on a full disk, the match
  // begins without their players, who then still get their stakes back.
  std::set<std::string> cancelledInTime;
  Alarm forgetting;
};

}  // namespace service
