#include "automation/demo_loop_home_screen.h"

#include "automation/shared_steps.h"
#include "automation/views.h"
#include "meta_ui/home/home_screen.h"
#include "meta_ui/home/table_item.h"
#include "meta_ui/wheel/spin_tiles.h"

namespace automation {

using namespace std::chrono_literals;

base::Task<> DemoLoopHomeScreen::Run(RunTimeTester& tester) {
  tester.SetMockFeatureFlags({{shared::DebugFeatureFlags::IsOnboardingEnabled, true}});
  const auto budget = tester.Timeout(5min);
  co_await WaitLoadingToFinish(tester, query);
  co_await CompleteLogin(tester, query);
  co_await CompleteAnyOnboarding(tester, query);
  co_await PlayAtAnyTable(tester);
  co_await CompleteAnyOnboarding(tester, query);
  co_await VisitShop(tester);
  co_await CompleteAnyOnboarding(tester, query);
  co_await VisitDailySpin(tester);
  co_await VisitProfile(tester);
}

base::Task<> DemoLoopHomeScreen::WaitForHomeScreen(RunTimeTester& tester) {
  tester.Log("Wait for home screen");
  co_await WaitForView(tester, query, "HomeScreen");
}

base::Task<> DemoLoopHomeScreen::PlayAtAnyTable(RunTimeTester& tester) {
  co_await WaitForHomeScreen(tester);
  tester.Log("Select random active table");
  co_await ClickRandomButton<meta_ui::HomeScreenTableItemView>(
      tester, query, "MainButton", [](auto& table) { return !engine::FindSeen(table.GetNode(), "LockedContainer"); });
  co_await PlayCoreGame(tester, query);
  co_await WaitForHomeScreen(tester);
}

base::Task<> DemoLoopHomeScreen::VisitShop(RunTimeTester& tester) {
  tester.Log("Open shop");
  co_await ClickButton<meta_ui::HomeHeaderBarPresenter>(tester, query, "SoftCurrencyInventoryItemWidget/Button");
  tester.Log("Wait for shop");
  const auto shop = co_await WaitForView(tester, query, "ShopScreen");
  tester.Log("Go to home screen");
  co_await ClickInView(tester, query, "ShopScreen", "HeaderBarNavigationPresenter/HomeButton");
  tester.Log("Wait for for shop to close");
  co_await WaitUntilComponentIsGoneAsync(tester, shop.Get());
  co_await WaitForHomeScreen(tester);
}

base::Task<> DemoLoopHomeScreen::VisitDailySpin(RunTimeTester& tester) {
  tester.Log("Clicked optional daily spin");
  if (!co_await ClickOptionalButton<meta_ui::DailySpinButtonWidget>(tester, query, "SpinButton")) co_return;
  tester.Log("Wait for the spin screen");
  const auto wheel = co_await WaitForView(tester, query, "FreeSpinScreen");
  tester.Log("Close daily spin");
  co_await ClickInView(tester, query, "FreeSpinScreen", "CloseButton");
  tester.Log("Wait for the spin screen to close");
  co_await WaitUntilComponentIsGoneAsync(tester, wheel.Get());
  co_await WaitForHomeScreen(tester);
}

base::Task<> DemoLoopHomeScreen::VisitProfile(RunTimeTester& tester) {
  tester.Log("Click avatar");
  co_await ClickButton<meta_ui::HomeHeaderBarPresenter>(tester, query, "AvatarButton", {}, 1s);
  tester.Log("Wait for player profile");
  const auto profile = co_await WaitForView(tester, query, "PlayerProfilePopup");
  tester.Log("Close avatar");
  co_await ClickInView(tester, query, "PlayerProfilePopup", "CloseButton", 1s);
  tester.Log("Wait for player profile to close");
  co_await WaitUntilComponentIsGoneAsync(tester, profile.Get());
  co_await WaitForHomeScreen(tester);
}

}  // namespace automation
