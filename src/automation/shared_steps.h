#pragma once

#include "automation/run_time_tester.h"

// Steps that the scenarios of all games are made of.
namespace automation {

// The loading screen comes and goes; what asks for a confirmation meanwhile is refused.
base::Task<> WaitLoadingToFinish(RunTimeTester& tester, std::string query);
// As a guest, if the player isn't known yet.
base::Task<> CompleteLogin(RunTimeTester& tester, std::string query);
base::Task<> StartupSmokeTest(RunTimeTester& tester, std::string query);

// Sends a popup away that may greet the player.
base::Task<> ClickOptionalPopupButton(RunTimeTester& tester, std::string query, std::string popupName);
base::Task<> ClickAnyGenericOptionalPopups(RunTimeTester& tester, std::string query);
// Developers choose how many people a match waits for.
base::Task<> ClickOptionalDebugPopupButton(RunTimeTester& tester, std::string query);

}  // namespace automation
