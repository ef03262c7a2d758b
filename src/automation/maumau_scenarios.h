#pragma once

#include "automation/scenario.h"

// What only Mau Mau has in its scenarios.
namespace automation {

inline constexpr const char* MauMauQuery = "MauMau";

base::Task<> MauMauCompleteAnyOnboarding(RunTimeTester& tester, std::string query);
// Until it is the player's turn. No card is played.
base::Task<> MauMauPlayCoreGame(RunTimeTester& tester, std::string query);

}  // namespace automation
