#pragma once

#include "automation/run_time_tester.h"

// Steps that the scenarios of all games are made of.
namespace automation {

// The loading screen comes and goes; what asks for a confirmation meanwhile is refused.
base::Task<> WaitLoadingToFinish(RunTimeTester& tester, std::string query);
// As a guest, if the player isn't known yet.
base::Task<> CompleteLogin(RunTimeTester& tester, std::string query);
base::Task<> StartupSmokeTest(RunTimeTester& tester, std::string query);

// Takes the player from where a start or a match has left him to the lobby, with nothing in front of it.
base::Task<> CompleteAnyOnboarding(RunTimeTester& tester, std::string query);
// From the search for a table until the player has left it again.
base::Task<> PlayCoreGame(RunTimeTester& tester, std::string query);
base::Task<> LeaveTable(RunTimeTester& tester, std::string query);

// Answers whatever is put before a player in the lobby, until nothing comes any more. This may include a match.
base::Task<> ClickAnyGenericOptionalPopups(RunTimeTester& tester, std::string query);
// Answers the popup of that name, if it comes.
base::Task<> ClickOptionalPopupButton(RunTimeTester& tester, std::string query, std::string popupName);
// Answers the developers' popup that asks how many people a match waits for, if it comes.
base::Task<> ClickOptionalDebugPopupButton(RunTimeTester& tester, std::string query);

}  // namespace automation
