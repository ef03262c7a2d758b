#pragma once

#include "service/hub/match_host.h"

namespace service {

// All games that the service can host.
MatchHosts AllHosts();

}  // namespace service
