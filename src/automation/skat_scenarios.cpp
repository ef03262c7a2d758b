#include "automation/skat_scenarios.h"

#include "automation/shared_steps.h"
#include "automation/views.h"
#include "games/skat/table/skat_hands.h"

namespace automation {

using namespace std::chrono_literals;
using skat::SkatLocalPlayerLocation;

base::Task<> SkatCompleteAnyOnboarding(RunTimeTester& tester, std::string query) {
  tester.Log("Wait for FTUE or Home Screen");
  if (co_await WaitForEither(tester, query, "FtueRuleSelectionPopup", "HomeScreen") == "FtueRuleSelectionPopup") {
    tester.Log("Click pub rules button");
    co_await ClickInView(tester, query, "FtueRuleSelectionPopup", "PubRulesButton");
    tester.Log("Click french cards button");
    co_await ClickInView(tester, query, "CardStyleSelectionPopup", "ClassicTwoColors");
    co_await SkatPlayCoreGame(tester, query);
    tester.Log("Wait for home screen");
    co_await WaitForView(tester, query, "HomeScreen");
  }
  co_await ClickAnyGenericOptionalPopups(tester, query);
}

base::Task<> SkatPlayCoreGame(RunTimeTester& tester, std::string query) {
  tester.Log("Play core game");
  tester.ExtendTimeout(1min);
  {
    const auto limit = tester.Timeout(80s);
    tester.Log("Wait for my turn, it should happen in less than 80 seconds");
    co_await tester.GetComponentAsync<SkatLocalPlayerLocation>(query, [](auto& hand) { return !hand.IsMyTurn(); });
  }
  {
    const auto limit = tester.Timeout(60s);
    tester.Log("Wait for my turn, it should happen in less than 60 seconds");
    co_await tester.GetComponentAsync<SkatLocalPlayerLocation>(query, [](auto& hand) { return hand.IsMyTurn(); });
  }
  co_await LeaveTable(tester, query);
}

}  // namespace automation
