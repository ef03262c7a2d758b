#include "automation/maumau_scenarios.h"

#include "automation/readers.h"
#include "automation/shared_steps.h"
#include "automation/views.h"
#include "games/maumau/maumau_popups.h"
#include "games/maumau/table/maumau_hands.h"
#include "match/matchmaking/player_count_popup.h"

namespace automation {

using namespace std::chrono_literals;

base::Task<> MauMauCompleteAnyOnboarding(RunTimeTester& tester, std::string query) {
  tester.Log("Wait for FTUE or Home Screen");
  if (co_await WaitForEither(tester, query, "HomeScreen", "FtueRuleSelectionPopup") == "FtueRuleSelectionPopup") {
    tester.Log("Wait for selecting ruleset german32");
    const auto choice = co_await tester.GetComponentAsync<maumau::MauMauRuleSetSelectionPopupPresenter>(query);
    co_await ClickButton(tester, choice->ButtonToPressDuringIntegrationTest);
    tester.Log("Wait for Debug Popup and choose first button (if using debug popup)");
    co_await ClickOptionalDebugPopupButton(tester, query);
    tester.Log("Wait for Rules Onboarding Popup and close it");
    co_await ClickOptionalInView(tester, query, "CoreGameRulesOnboardingPopup", "ContinueButton", 30s);
    tester.Log("Wait for Rules Popup and close it");
    co_await ClickOptionalInView(tester, query, "GameRulesPopup", "CloseButton", 3s);
    tester.Log("Starting Core Game");
    co_await MauMauPlayCoreGame(tester, query);
    tester.Log("Wait for home screen");
    co_await WaitForView(tester, query, "HomeScreen");
  }
  co_await ClickAnyGenericOptionalPopups(tester, query);
}

base::Task<> MauMauPlayCoreGame(RunTimeTester& tester, std::string query) {
  {
    const auto limit = tester.Timeout(80s);
    tester.Log("Core game has to start in less then 80 seconds");
    tester.Log("Wait for my turn");
    co_await tester.GetComponentAsync<maumau::MauMauLocalPlayerLocation>(query,
                                                                         [](auto& hand) { return hand.IsMyTurn(); });
  }
  const auto limit = tester.Timeout(60s);
  co_await LeaveTable(tester, query);
}

base::Task<> ChooseFakeSet(RunTimeTester& tester, std::string fakeCardSet, std::string query) {
  const auto popup = co_await tester.GetComponentAsync<match::DEBUG_PlayerCountPopupPresenter>(query);
  const engine::Node* const sets = engine::FindSeen(popup->GetNode(), "FakeCardSets");
  if (!sets) throw base::Error("This game has no fake card sets");
  co_await ClickButton(tester, sets->Get<engine::Button>());
  co_await ClickButton<engine::Button>(tester, query, "", [sets, fakeCardSet](auto& option) {
    return option.GetNode().IsBelow(*sets->Find("List")) && HasTextWithValue(option.GetNode(), fakeCardSet, false);
  });
  co_await ClickButton(tester, FindButton(*popup, "Buttons1"));
}

}  // namespace automation
