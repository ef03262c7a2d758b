#pragma once

#include "backend/functions/backend_function.h"
#include "shared/domains/leagues.h"

namespace backend {

// Claiming the rewards of a league season.
struct LeaguesFunctions {
  Blocking<shared::LeagueRequests::ClaimSeasonEndReward> ClaimSeasonEndReward;
};

}  // namespace backend
