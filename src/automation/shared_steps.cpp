#include "automation/shared_steps.h"

#include "automation/maumau_scenarios.h"
#include "automation/romme_scenarios.h"
#include "automation/skat_scenarios.h"
#include "automation/views.h"
#include "match/gameplay/table_leaving.h"
#include "meta_ui/shop/offer_popups.h"
#include "shell/screens/popups.h"

namespace automation {
namespace {

using namespace std::chrono_literals;
using foundation::UiPresenter;

constexpr const char* TablePrompt = "TableUnlockOnboardingPopup";
constexpr const char* OfferPrompt = "OfferInterstitialPopup";

// What may be in front of the lobby, and the button that leads on. Some lead to a screen that has to be left again.
constexpr std::pair<std::string_view, std::string_view> Prompts[] = {
    {"WelcomeGiftPopup", "CollectButton"},
    {"LeagueSeasonEndPopup", "CloseButton"},
    {"LeagueUnlockOnboardingPopup", "ContinueButton"},
    {"TournamentsUnlockOnboardingPopup", "ContinueButton"},
    {TablePrompt, "ContinueButton"},
    {"CollectionsUnlockOnboardingPopup", "ContinueButton"},
    {"CentSkatUnlockOnboardingPopup", "ContinueButton"},
    {OfferPrompt, "CloseButton"},
    {"AppRatingPopup", "LaterButton"},
    {"ForceEditProfilePopup", "EditProfileButton"},
    {"EditPlayerProfilePopup", "CancelButton"},
    {"LevelUpScreen", "CloseButton"},
    {"VipRankUpScreen", "CloseButton"},
    {"PurchaseSuccessPopup", "CloseButton"},
    {"LeagueScreen", "HomeButton"},
    {"TournamentScreen", "HomeButton"},
    {"CollectionsAlbumOverviewScreen", "HomeButton"},
};

// Offers come in several shapes.
std::string_view PromptName(const UiPresenter& presenter) {
  return dynamic_cast<const meta_ui::OfferInterstitialPopupPresenter*>(&presenter) ? OfferPrompt : NameOf(presenter);
}

// Null when the view is not a prompt, or can't be answered now.
engine::Button* FindWayOn(const UiPresenter& presenter) {
  const auto* prompt = std::ranges::find(Prompts, PromptName(presenter), [](const auto& entry) { return entry.first; });
  engine::Button* const button = prompt == std::end(Prompts) ? nullptr : FindButton(presenter, prompt->second);
  return CheckIsButtonClickable(button).IsClickable ? button : nullptr;
}

// True when the loading screen is gone.
base::Task<bool> RefuseUntilLoaded(RunTimeTester& tester, std::string query, Found<UiPresenter> loading) {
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
  // On a slow machine the sign-in may cover the loading screen before this has seen it.
  if (co_await WaitForEither(tester, query, "LoadingScreen", "AuthenticationScreen") != "LoadingScreen") co_return;
  const auto loading = co_await WaitForView(tester, query, "LoadingScreen", 1s);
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

base::Task<> CompleteAnyOnboarding(RunTimeTester& tester, std::string query) {
  if (query == SkatQuery) co_await SkatCompleteAnyOnboarding(tester, query);
  if (query == MauMauQuery) co_await MauMauCompleteAnyOnboarding(tester, query);
}

base::Task<> PlayCoreGame(RunTimeTester& tester, std::string query) {
  if (query == SkatQuery) co_await SkatPlayCoreGame(tester, query);
  if (query == MauMauQuery) co_await MauMauPlayCoreGame(tester, query);
  if (query == RommeQuery) co_await RommePlayCoreGame(tester, query);
}

base::Task<> LeaveTable(RunTimeTester& tester, std::string query) {
  tester.Log("Click options menu button");
  co_await ClickInView(tester, query, "CoreGameScreen", "OptionsMenuButton");
  tester.Log("Click leave table button");
  co_await ClickInView(tester, query, "CoreGameOptionsMenu", "LeaveTableButton");
  tester.Log("Click leave table confirm button");
  co_await ClickButton<shell::ConfirmPopupPresenter>(
      tester, query, "ConfirmButton",
      [](const auto& popup) { return popup.GetUiViewDefinition()->TestContext == match::TableLeaving::TestContext; },
      1s);
  tester.Log("Wait until core game is gone");
  co_await WaitUntilViewIsGone(tester, query, "CoreGameScreen");
}

base::Task<> ClickAnyGenericOptionalPopups(RunTimeTester& tester, std::string query) {
  while (true) {
    tester.Log("Wait 5 seconds for anything that stands before the lobby");
    const auto prompts =
        co_await tester.GetAllComponentsAsync<UiPresenter>(query, [](auto& view) { return FindWayOn(view); }, 5s);
    if (prompts.empty()) co_return;
    const std::string name{PromptName(*prompts.front())};
    tester.Log("Answer " + name);
    co_await ClickButton(tester, FindWayOn(*prompts.front()));
    co_await WaitUntilComponentIsGoneAsync(tester, prompts.front().Get());
    if (name != TablePrompt) continue;
    co_await PlayCoreGame(tester, query);
    tester.Log("Wait for home screen");
    co_await WaitForView(tester, query, "HomeScreen");
  }
}

base::Task<> ClickOptionalPopupButton(RunTimeTester& tester, std::string query, std::string popupName) {
  tester.Log("Waiting for possible " + popupName + " screen");
  const auto isWanted = [popupName](auto& view) { return PromptName(view) == popupName && FindWayOn(view); };
  const auto popup = co_await tester.GetComponentAsync<UiPresenter>(query, isWanted, 10s);
  if (!popup) {
    LogNotClicked(tester, 10s);
    tester.Log("No " + popupName + " screen, continuing");
    co_return;
  }
  co_await ClickButton(tester, FindWayOn(*popup));
  tester.Log("Click " + popupName + " screen close button and wait for disappearing after animation");
  co_await WaitUntilComponentIsGoneAsync(tester, popup.Get());
  co_await tester.DelayAsync(6s);
  tester.Log(popupName + " screen is gone, continuing with test");
  if (popupName != "LeagueUnlockOnboardingPopup") co_return;
  tester.Log("Returning from League Screen if optional popup was LeagueUnlockOnboardingPopup");
  co_await ClickOptionalInView(tester, query, "LeagueScreen", "BackButton", 3s);
}

base::Task<> ClickOptionalDebugPopupButton(RunTimeTester& tester, std::string query) {
  if (co_await ClickOptionalInView(tester, query, "DEBUG_PlayerCountPopup", "Buttons1", 3s)) {
    tester.Log("Debug Popup: chose first button");
  }
}

}  // namespace automation
