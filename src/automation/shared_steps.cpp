#include "automation/shared_steps.h"

#include "automation/views.h"

namespace automation {
namespace {

using namespace std::chrono_literals;

struct OptionalPopup {
  const char* popupName;
  const char* buttonName;
};

// In the order in which they are looked for.
constexpr OptionalPopup OptionalPopups[] = {
    {"WelcomeGiftPopup", "CollectButton"},
    {"LeagueSeasonEndPopup", "CloseButton"},
    {"LeagueUnlockOnboardingPopup", "ContinueButton"},
    {"TournamentsUnlockOnboardingPopup", "ContinueButton"},
    {"TableUnlockOnboardingPopup", "ContinueButton"},
    {"CollectionsUnlockOnboardingPopup", "ContinueButton"},
    {"OfferInterstitialPopup", "CloseButton"},
};

// True when the loading screen is gone.
base::Task<bool> RefuseUntilLoaded(RunTimeTester& tester, std::string query, Found<foundation::UiPresenter> loading) {
  if (!loading || !loading->GetNode().IsActiveInHierarchy()) co_return true;
  tester.Log("Click optional confirmation cancel");
  if (co_await ClickOptionalInView(tester, query, "ConfirmPopup", "CancelButton")) tester.Log("Confirmation rejected");
  co_await tester.DelayAsync(500ms);
  co_return false;
}

}  // namespace

base::Task<> WaitLoadingToFinish(RunTimeTester& tester, std::string query) {
  const auto budget = tester.Timeout(90s);
  tester.Log("Wait loader to start");
  const auto loading = co_await WaitForView(tester, query, "LoadingScreen");
  tester.Log("Loader is started");
  co_await tester.WaitUntilTrueAsync([&tester, query, loading] { return RefuseUntilLoaded(tester, query, loading); });
  tester.Log("Loader is gone");
}

base::Task<> CompleteLogin(RunTimeTester& tester, std::string query) {
  tester.Log("Click guest button (optional)");
  co_await ClickOptionalInView(tester, query, "AuthenticationScreen", "GuestButton");
}

base::Task<> StartupSmokeTest(RunTimeTester& tester, std::string query) {
  const auto budget = tester.Timeout(90s);
  co_await WaitLoadingToFinish(tester, query);
  co_await CompleteLogin(tester, query);
}

base::Task<> ClickOptionalPopupButton(RunTimeTester& tester, std::string query, std::string popupName) {
  const auto popup = std::ranges::find(OptionalPopups, popupName, &OptionalPopup::popupName);
  tester.Log("Waiting for possible " + popupName + " screen");
  if (popup == std::end(OptionalPopups) ||
      !co_await ClickOptionalInView(tester, query, popupName, popup->buttonName, 10s)) {
    tester.Log("No " + popupName + " screen, continuing");
    co_return;
  }
  tester.Log("Click " + popupName + " screen close button and wait for disappearing after animation");
  co_await WaitUntilViewIsGone(tester, query, popupName);
  co_await tester.DelayAsync(6s);
  tester.Log(popupName + " screen is gone, continuing with test");
  if (popupName != "LeagueUnlockOnboardingPopup") co_return;
  tester.Log("Returning from League Screen if optional popup was LeagueUnlockOnboardingPopup");
  co_await ClickOptionalInView(tester, query, "LeagueScreen", "BackButton", 3s);
}

base::Task<> ClickAnyGenericOptionalPopups(RunTimeTester& tester, std::string query) {
  for (const OptionalPopup& popup : OptionalPopups) {
    co_await ClickOptionalPopupButton(tester, query, popup.popupName);
  }
}

base::Task<> ClickOptionalDebugPopupButton(RunTimeTester& tester, std::string query) {
  if (co_await ClickOptionalInView(tester, query, "DEBUG_PlayerCountPopup", "Buttons1", 3s)) {
    tester.Log("Debug Popup: chose first button");
  }
}

}  // namespace automation
