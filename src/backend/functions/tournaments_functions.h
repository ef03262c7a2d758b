#pragma once

#include "backend/functions/backend_function.h"
#include "shared/domains/tournaments.h"

namespace backend {

// Taking part in tournaments. The changed records arrive through the listeners.
struct TournamentsFunctions {
  Quiet<shared::TournamentsRequests::AssignTournament> AssignTournament;
  Blocking<shared::TournamentsRequests::JoinTournament> JoinTournament;
  Blocking<shared::TournamentsRequests::RestartTournament> RestartTournament;
  Blocking<shared::TournamentsRequests::FinishTournament> FinishTournament;
  Blocking<shared::TournamentsRequests::ClaimTournamentReward> ClaimTournamentReward;
};

}  // namespace backend
