#pragma once

#include "automation/scenario.h"

// What only Skat has in its scenarios.
namespace automation {

inline constexpr const char* SkatQuery = "Skat";

base::Task<> SkatCompleteAnyOnboarding(RunTimeTester& tester, std::string query);
// Waits for the player's turn, then leaves the table. No card is played.
base::Task<> SkatPlayCoreGame(RunTimeTester& tester, std::string query);

}  // namespace automation
