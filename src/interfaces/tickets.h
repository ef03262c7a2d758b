#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "shared/domains/matchmaking.h"
#include "shared/wire/backend_response.h"

namespace interfaces {

// What became of a match that ended without its player.
struct MissedMatch {
  shared::Ticket Ticket;
  // Reward: it was played to the end. Closed: he was away for too long. ChargeBack: the service has lost the match.
  shared::TicketResolveType Outcome = shared::TicketResolveType::None;
  std::vector<shared::Item> Rewards;
};

// The player's seats at tables: each match that he starts has a ticket.
class ITicketService {
 public:
  using ResolveReply = shared::BackendResponse<shared::MatchMakingRequests::ResolveTicket::ResponsePayload>;

  virtual ~ITicketService() = default;
  // After it, RunningTicket() tells whether a match goes on without the player.
  virtual base::Task<> CheckAndResolveOpenTickets() = 0;
  // Gives the seat up, or settles a match that is over.
  virtual base::Task<ResolveReply> ResolveTicket(std::string ticketId, bool forceClose, std::string resolveFrom) = 0;
  // Tries again what ResolveTicket() could not tell the service, for example offline. Call it before the next match,
  // since nobody can sit at two tables.
  virtual base::Task<> ResolveLeftTickets() = 0;
  // Null when there is none.
  virtual const shared::Ticket* RunningTicket() const = 0;
  // One that the last check has found. Each is returned only once, since the caller tells the player.
  virtual std::optional<MissedMatch> TakeMissedMatch() = 0;
};

}  // namespace interfaces
