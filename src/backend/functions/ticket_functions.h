#pragma once

#include "backend/functions/backend_function.h"
#include "shared/domains/matchmaking.h"

namespace backend {

// Tickets to matches. The player waits for each of them.
class TicketFunctions {
 public:
  Blocking<shared::MatchMakingRequests::CreateTicket> CreateTicket;
  Blocking<shared::MatchMakingRequests::ResolveTicket> ResolveTicket;
  // Asks the version of the service that holds the match.
  base::Task<BackendReply<shared::MatchMakingRequests::GetMatch>> GetMatch(const shared::Ticket& ticket) const;

 private:
  base::Inject<IBackendService> backendService;
  base::Inject<BackendSettings> backendSettings;
};

}  // namespace backend
