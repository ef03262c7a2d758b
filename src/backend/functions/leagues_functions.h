#pragma once

#include "backend/functions/backend_function.h"
#include "shared/domains/leagues.h"

namespace backend {

// Taking what a season of a league has brought.
struct LeaguesFunctions {
  Blocking<shared::LeagueRequests::ClaimSeasonEndReward> ClaimSeasonEndReward;
};

}  // namespace backend
