#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_service.h"
#include "backend/functions/ticket_functions.h"
#include "backend/integrations/adjust_service.h"
#include "base/clock.h"
#include "base/container.h"
#include "interfaces/player_profile.h"
#include "interfaces/tickets.h"

namespace match {

// None for a missing document. Logs the fields that the app doesn't know: the service may be newer.
std::optional<shared::Ticket> ReadTicket(const platform::DocumentSnapshot& document);

// Settles the player's tickets. At sign-in it finds those that he left open: one whose match is still running can go
// on, the others are settled immediately. Expired ones are left to the service.
class TicketService final : public interfaces::ITicketService, public base::Owner {
 public:
  base::Task<> CheckAndResolveOpenTickets() override;
  base::Task<ResolveReply> ResolveTicket(std::string ticketId, bool forceClose, std::string resolveFrom) override;
  base::Task<> ResolveLeftTickets() override;
  const shared::Ticket* RunningTicket() const override { return runningTicket ? &*runningTicket : nullptr; }
  std::optional<interfaces::MissedMatch> TakeMissedMatch() override;

 private:
  using Resolve = shared::MatchMakingRequests::ResolveTicket;

  base::Task<> CheckTicket(shared::Ticket ticket);
  // For a match that went on without the player, or that the service no longer knows.
  base::Task<> SettleMissedMatch(shared::Ticket ticket);
  base::Task<std::optional<shared::Match>> FindMatch(shared::Ticket ticket);
  void NoteResult(Resolve::ResponsePayload& result, int gamesFinishedBefore);

  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::TicketFunctions> ticketFunctions;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<backend::IAdjustService> adjustService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<base::ServerClock> serverClock;
  std::optional<shared::Ticket> runningTicket;
  std::vector<interfaces::MissedMatch> missedMatches;
  // Requests that have not reached the service yet.
  std::vector<Resolve::RequestPayload> leftTickets;
};

}  // namespace match
