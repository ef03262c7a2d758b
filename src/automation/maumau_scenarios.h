#pragma once

#include "automation/scenario.h"

// What only Mau Mau has in its scenarios.
namespace automation {

inline constexpr const char* MauMauQuery = "MauMau";

base::Task<> MauMauCompleteAnyOnboarding(RunTimeTester& tester, std::string query);
// Waits for the player's turn, then leaves the table. No card is played.
base::Task<> MauMauPlayCoreGame(RunTimeTester& tester, std::string query);
// Starts a match of one human with the prepared cards that developers know by this name.
base::Task<> ChooseFakeSet(RunTimeTester& tester, std::string fakeCardSet, std::string query);

}  // namespace automation
