#include "shell/start/boot_state.h"

#include "base/clock.h"
#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace shell {
namespace {

using interfaces::UiCanvasList;
using interfaces::UiCatalog;

constexpr double LauncherOverlap = 0.5;

// Logs how long a step of the start took.
class TimedStep {
 public:
  explicit TimedStep(std::string stepName) : name(std::move(stepName)), began(Now()) {}
  void Done() const { base::LogInfo("[Boot] {}: Done in: {}s", name, base::ToSeconds(Now() - began)); }

 private:
  static base::Duration Now() { return base::MainLoop::Current().GetClock().SinceStart(); }
  std::string name;
  base::Duration began;
};

TimedStep Start(const std::string& name) {
  base::LogInfo("[Boot] {}: Start", name);
  return TimedStep{name};
}

struct PreloadedView {
  const foundation::UiViewDefinition* View;
  const foundation::UiCanvasLayerDefinition* Layer;
};

// What the first minutes in the lobby need.
std::vector<PreloadedView> ViewsToPreload(const UiCatalog& views) {
  return {{&views.HomeScreen, &UiCanvasList::Screens},
          {&views.LeagueScreen, &UiCanvasList::Screens},
          {&views.ShopScreen, &UiCanvasList::Screens},
          {&views.TournamentScreen, &UiCanvasList::Screens},
          {&views.FreeSpinScreen, &UiCanvasList::Screens},
          {&views.GoldenSpinScreen, &UiCanvasList::Screens},
          {&views.MatchEndPopup, &UiCanvasList::Screens},
          {&views.LevelUpScreen, &UiCanvasList::ForegroundScreens},
          {&views.VipRankUpScreen, &UiCanvasList::ForegroundScreens},
          {&views.TournamentEndPopup, &UiCanvasList::ForegroundScreens},
          {&views.TournamentTrophyRankUpPopup, &UiCanvasList::ForegroundScreens},
          {&views.InteractionBlockScreen, &UiCanvasList::InteractionBlock},
          {&views.WaitForServerBlockScreen, &UiCanvasList::InteractionBlock},
          {&views.FadeTransitionScreen, &UiCanvasList::Transitions},
          {&views.MatchmakingPopup, &UiCanvasList::ForegroundScreens},
          {&views.NotEnoughCurrencyPopup, &UiCanvasList::Popups},
          {&views.NotEnoughCurrencyWithOfferPopup, &UiCanvasList::Popups},
          {&views.PurchaseSuccessPopup, &UiCanvasList::Popups},
          {&views.WelcomeGiftPopup, &UiCanvasList::Popups}};
}

}  // namespace

void BootState::SetupStateChart(const statechart::FsmCreateArgs& args) {
  Editor& editor = args.Editor;
  auto& startBoot = editor.State("startBoot");
  auto& preboot = editor.State("preboot");
  auto& bootFork = editor.Fork("bootFork");
  auto& authenticate = editor.State("authenticate");
  auto& requestTrackingConsent = editor.State("requestTrackingConsent");
  auto& requestPushNotificationConsent = editor.State("requestPushNotificationConsent");
  auto& login = editor.State("login");
  auto& loggedIn = editor.State("loggedIn");
  auto& loadAssets = editor.State("loadAssets");
  auto& initShop = editor.State("initShop");
  auto& bootJoin = editor.Join("bootJoin");
  auto& bootComplete = editor.State("bootComplete");

  editor.Initial().Transition().Target(startBoot);
  // Loads the texts before any view shows some.
  startBoot.Do([this] { return InitLoca(); });
  startBoot.Do([this] { return InitLoadingScreen(); }).Do([this] { return InitFirebase(); });
  startBoot.Transition().Target(preboot);
  preboot.Do([this] { return facebookService->InitializeAsync(); }).Transition().Target(bootFork);
  bootFork.Transition().Target(authenticate);
  bootFork.Transition().Target(loadAssets);
  bootFork.Transition().Target(initShop);

  authenticationState->SetupStateChart(authenticate.SubFsm());
  authenticate.Transition().Target(requestTrackingConsent);
  requestTrackingConsent.Do([this] { return RequestTrackingConsent(); })
      .Transition()
      .Target(requestPushNotificationConsent);
  requestPushNotificationConsent.Do([this] { return RequestPushNotificationConsent(); }).Transition().Target(login);
  loginState->SetupStateChart(login.SubFsm());
  AddLoginStates(editor, login, loggedIn);
  loggedIn.Transition().Target(bootJoin);

  loadAssets.Do([this] { return LoadAssets(); }).Transition().Target(bootJoin);
  initShop.Entry([this] { shopService->Start(); }).Transition().Target(bootJoin);

  bootJoin.Transition().Target(bootComplete);
  bootComplete.Entry([this] { CompleteBoot(); }).Transition().Target(editor.Final());
}

// The steps that need a signed-in player. The age check comes after all of them.
void BootState::AddLoginStates(Editor& editor, statechart::IFsmStateEditor& login,
                               statechart::IFsmVertexEditor& loggedIn) {
  auto& fork = editor.Fork("loggedInFork");
  auto& join = editor.Join("loggedInJoin");
  const auto branch = [&](const char* name) -> statechart::IFsmStateEditor& {
    auto& state = editor.State(name);
    fork.Transition().Target(state);
    return state;
  };
  login.Transition().Effect([this] { tracker->ActivateApp(false); }).Target(fork);

  branch("flushPreLoginEvents").Entry([this] { tracker->FlushPreLoginEvents(); }).Transition().Target(join);
  auto& initAdMob = editor.State("initAdMob");
  branch("loadUserPrefs").Do([this] { return LoadRemoteUserPrefs(); }).Transition().Target(initAdMob);
  initAdMob.Entry([this] { adMobIntegrationService->Init(); }).Transition().Target(join);
  branch("updateConfig").Do([this] { return UpdateConfig(); }).Transition().Target(join);
  branch("loadOffers").Do([this] { return LoadOffers(); }).Transition().Target(join);
  auto& initHelpshift = editor.State("initHelpshift");
  auto& helpshiftLogin = editor.State("helpshiftLogin");
  branch("addBaseDocumentListeners")
      .Do([this] { return AddBaseDocumentListeners(); })
      .Transition()
      .Target(initHelpshift);
  initHelpshift.Entry([this] { helpshiftService->Start(); }).Transition().Target(helpshiftLogin);
  helpshiftLogin.Entry([this] { LogIntoHelpshift(); }).Transition().Target(join);
  branch("initAdjust").Entry([this] { adjustService->Start(); }).Transition().Target(join);
  branch("startNotifications").Entry([this] { notificationService->Start(); }).Transition().Target(join);

  auto& ageCheckChoice = editor.Choice("ageCheckChoice");
  auto& ageCheck = editor.State("ageCheck");
  join.Transition().Target(ageCheckChoice);
  ageCheckChoice.Transition().Condition([this] { return ageVerificationService->AgeCheckRequired(); }).Target(ageCheck);
  ageCheckChoice.Transition().Target(loggedIn);
  ageCheck.Do([this] { return ShowAgeCheck(); }).Transition().Target(loggedIn);
}

// Both screens show the same picture, so nothing jumps when one replaces the other.
base::Routine BootState::InitLoadingScreen() {
  co_await uiSystem->OpenAsync(uiCatalog->LoadingScreen, UiCanvasList::LoadingScreen);
  co_await base::RealSeconds(LauncherOverlap);
  launcherLoadingScreen->Destroy();
}

base::Task<> BootState::InitLoca() {
  const TimedStep step = Start("InitLoca");
  co_await localizationService->Init();
  step.Done();
}

base::Task<> BootState::InitFirebase() {
  const TimedStep step = Start("InitFirebaseStateActivity");
  base::LogInfo("[Boot] Firebase initialized");
  // Every scenario also tests that the documents come back after the network was off.
  if (demoLoopRunner && demoLoopRunner->Tester()) {
    firebaseService->Firestore().DisableNetwork();
    firebaseService->Firestore().EnableNetwork();
  }
  step.Done();
  tracker->LoadingStep("FirebaseInitialized");
  co_return;
}

base::Task<> BootState::RequestTrackingConsent() {
  base::LogInfo("[Boot] RequestTrackingConsent: Start");
  co_await adjustService->RequestTrackingConsent();
  base::LogInfo("[Boot] RequestTrackingConsent: Done");
}

base::Task<> BootState::RequestPushNotificationConsent() {
  base::LogInfo("[Boot] RequestPushNotificationConsent: Start");
  co_await notificationService->RequestPushNotificationConsent();
  base::LogInfo("[Boot] RequestPushNotificationConsent: Done");
}

base::Task<> BootState::LoadAssets() {
  const TimedStep step = Start("LoadAssetsActivity");
  for (const PreloadedView& preloaded : ViewsToPreload(*uiCatalog)) {
    if (viewFiles->Exists(preloaded.View->AssetReference)) {
      co_await uiSystem->PreloadAsync(*preloaded.View, *preloaded.Layer);
      // One frame for each, so that the loading screen keeps moving.
      co_await base::NextFrame();
    }
  }
  co_await uiSystem->OpenAsync(uiCatalog->BlimpScreen, UiCanvasList::Blimps);
  step.Done();
}

base::Task<> BootState::LoadRemoteUserPrefs() {
  co_await userPrefsService->InitializeUserPrefs(firebaseService->GetCurrentUserId());
  audioService->InitWithUserPrefs();
  appService->InitWithUserPrefs();
  if (cardSpritesService) cardSpritesService->InitWithUserPrefs();
  notificationBadgeHandler->InitWithUserPrefs();
}

base::Task<> BootState::UpdateConfig() {
  const TimedStep step = Start("UpdateConfig");
  co_await configService->CheckUpdate();
  configService->ApplyUpdate();
  step.Done();
}

base::Task<> BootState::LoadOffers() {
  const TimedStep step = Start("LoadOffers");
  co_await offersService->RefreshOffers();
  step.Done();
}

base::Task<> BootState::AddBaseDocumentListeners() {
  const TimedStep step{"AddBaseDocumentListeners"};
  co_await base::WhenAll(*this, {inventoryService->InventoryStartListen(),
                                 playerProfileService->MyProfilesStartListen(), timerService->TimerStartListen()});
  step.Done();
}

void BootState::LogIntoHelpshift() {
  const auto& profile = *playerProfileService->MyPublicProfile();
  helpshiftService->Login(playerProfileService->MyPrivateProfile()->PlatformUserId, profile.PlayerName,
                          firebaseService->GetCurrentUserId(), base::ToUnixMilliseconds(profile.JoinDate),
                          localizationService->CurrentLanguage().value_or(interfaces::SystemLanguage::English));
}

base::Task<> BootState::ShowAgeCheck() {
  base::LogInfo("[Boot] ShowAgeCheckActivity: Start");
  co_await ageVerificationService->ShowAgeVerificationScreen();
  base::LogInfo("[Boot] ShowAgeCheckActivity: Done");
}

void BootState::CompleteBoot() {
  tickService->StartTicking();
  base::LogInfo("[Boot] Boot complete");
  adjustService->TrackAppOpen();
  tracker->LoadingStep("BootComplete");
}

}  // namespace shell
