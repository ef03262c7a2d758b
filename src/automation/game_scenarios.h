#pragma once

#include "automation/scenario.h"
#include "shared/config/identities.h"

namespace automation {

// By their numbers: 0 plays a first visit, 1 buys chips.
const TestScenarios& GetScenarios(shared::GameId game);

}  // namespace automation
