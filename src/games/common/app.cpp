#include "games/common/app.h"

#include "backend/appengine/blocking_call_view.h"
#include "backend/install.h"
#include "foundation/install.h"
#include "foundation/widgets.h"
#include "games/common/main_state.h"
#include "games/common/widgets.h"
#include "match/install.h"
#include "meta/ads/ad_mob_integration_service.h"
#include "meta/ads/stand_in_ads.h"
#include "meta/install.h"
#include "meta/support/local_support_desk.h"
#include "platform/device_info.h"
#include "platform/local_preferences.h"
#include "shared/firebase/deployment.h"
#include "shell/developer/dev_launcher.h"
#include "shell/install.h"
#include "shell/screens/popups.h"
#include "shell/start/app_state_chart.h"
#include "shell/texts/localization.h"

namespace games {
namespace {

using interfaces::AppMessages;

// In milliseconds.
constexpr std::uint64_t SaveLimit = 500;

platform::LocalSocialSettings StandInsFor(const OutsideAccounts& accounts) {
  if (accounts.StandInAccount.empty()) return {};
  return {.answer = platform::LocalSocialSettings::Answer::SignedIn, .account = accounts.StandInAccount};
}

}  // namespace

App::App(engine::Screen& screen, base::MainLoop& loop, AppOptions appOptions)
    : options(std::move(appOptions)),
      stage(screen, loop, options.AssetFolder),
      mixer(options.AssetFolder / "audio"),
      clips(mixer, engine::GetRecordingsFolder()),
      views(options.AssetFolder / "views", widgets),
      gameConfig(options.BuildTimeSettings),
      serverClock(loop.GetClock()) {
  engine::AddEngineWidgets(widgets);
  foundation::AddFoundationWidgets(widgets);
  AddCommonWidgets(widgets);
  if (options.Game.AddWidgets) options.Game.AddWidgets(widgets);
  views.SetGameFolder(options.Game.ViewFolder);
  base::LogInfo("Project Context Initialized");
  gameConfig.GameId = options.Game.Id;
  gameConfig.EnvironmentId = options.EnvironmentId;
  gameConfig.PlatformVersion = platform::LocalDeviceInfo{}.GetOperatingSystem();
  gameConfig.LandingPageUrl = options.Accounts.LandingPageUrl;
  gameConfig.StorePageLinkUrl = options.Accounts.StorePageLinkUrl;
  gameConfig.SurveyUrl = options.Accounts.SurveyUrl;

  LoadScene(options.BuildTimeSettings.EnableDevTools ? Scene::DevLauncher : Scene::Game);
  appLoop.FrameBegins.Subscribe(*this, [this] { scene->Tick(); });
  appLoop.BackPressed.Subscribe(*this, [this] { Publish(AppMessages::PhoneBackButtonPressed{}); });
  appLoop.FocusChanged.Subscribe(*this,
                                 [this](bool hasFocus) { Publish(AppMessages::OnApplicationFocus{{}, hasFocus}); });
  appLoop.PauseChanged.Subscribe(*this,
                                 [this](bool isPaused) { Publish(AppMessages::OnApplicationPause{{}, isPaused}); });
  appLoop.Quitting.Subscribe(*this, [this] { Publish(AppMessages::OnApplicationQuit{}); });
  appLoop.KeyPressed.Subscribe(*this, [this](const std::string& key) {
    if (key == "F5") scene->Get<interfaces::IAppService>().ReloadApp();
  });
}

App::~App() {
  EndWork();
  scene->Stop();
}

void App::Run() {
  appLoop.Run();
  FinishSaving();
}

// Sends the player's latest settings to the service, but doesn't wait long for one that doesn't answer.
void App::FinishSaving() {
  const auto saving = scene->Get<interfaces::IUserPrefsService>().Save();
  const std::uint64_t start = SDL_GetTicks64();
  while (!saving.IsDone() && SDL_GetTicks64() - start < SaveLimit) {
    stage.GetLoop().RunFrame();
    scene->Tick();
    SDL_Delay(1);
  }
}

void App::ReloadScene() {
  const bool asksDeveloper = gameConfig.GetLauncherSceneName() == shell::DevLauncher::SceneName;
  SwitchTo(asksDeveloper ? Scene::DevLauncher : Scene::Game);
}

void App::SwitchTo(Scene next) {
  stage.GetLoop().AtEndOfFrame([this, next] {
    scene->Stop();
    scene.reset();
    stage.GetRoot().DestroyChildren();
    LoadScene(next);
  });
}

void App::LoadScene(Scene which) {
  scene = std::make_unique<base::Container>();
  FindService();
  if (which == Scene::DevLauncher) {
    Install(*scene);
    scene->Start();
    // The back key opens a popup here too, and that needs the texts.
    scene->Get<interfaces::ILocalizationService>().Init().Forget();
    views.Load("developer/DevLauncher", stage.GetRoot(), scene.get());
    return;
  }
  base::LogInfo("Launcher Context Initialized");
  gameConfig.SetLauncherSceneName("Launcher");
  // The cards on the launcher's picture need their letters before the texts are loaded.
  const platform::LocalPreferences preferences{GetPlayerFolder() / backend::BackendPlaces::PreferencesFile};
  views.Give("letters", shell::GetCardLetters(
                            shell::GetStartLanguage(preferences, platform::LanguageOfLocale(options.DeviceLocale))));
  launcherPicture = engine::Handle{views.Load("Launcher", stage.GetRoot())};
  Install(*scene);
  if (options.BuildTimeSettings.EnableDevTools) shell::InstallDeveloperTools(*scene);
  // Last, since its start is the start of the game.
  if (service) scene->Single<shell::AppStateChart>();
  scene->Start();
  if (!service) TellThatNobodyServes().Forget();
}

void App::FindService() {
  service.reset();
  try {
    service = options.FindService();
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "The service can't be started");
  }
}

// Loads the texts first: without a service, the start-up doesn't get that far.
base::Task<> App::TellThatNobodyServes() {
  co_await scene->Get<interfaces::ILocalizationService>().Init();
  scene->Get<foundation::IUiSystem>().Open(foundation::ErrorReloadPopup, foundation::ForegroundPopups,
                                           foundation::ErrorReloadPopupUiData{.ErrorText = shell::ServiceCantStart});
}

void App::Destroy() {
  if (launcherPicture) launcherPicture->Destroy();
}

void App::Install(base::Container& container) {
  if (gameConfig.IsPerformanceTest() && options.Game.RefusesPerformanceTests) {
    throw base::Error(options.Game.ViewFolder + " has no performance test");
  }
  container.Instance<shell::ISceneHost>(*this);
  container.Instance<shell::ILauncherLoadingScreen>(*this);
  container.Instance<engine::Stage>(stage);
  container.Instance(appLoop.GetPointer());
  container.Instance(mixer);
  container.Instance(clips);
  container.Instance(views);
  container.Instance(gameConfig);
  container.Instance(options.BuildTimeSettings);
  container.Instance(startTime);
  container.Instance(serverClock);
  network.Install(container);
  foundation::InstallFoundation(container);
  shell::InstallShell(container, options.AssetFolder, options.Game.ViewFolder, options.DeviceLocale);

  const std::filesystem::path design = options.AssetFolder / "design";
  const auto deployment = shared::Deployment::Load(options.AssetFolder / "deployment" / "deployment.json");
  container.Single<backend::BlockingCallView, backend::IBlockingCallView>();
  container.Single<backend::FacebookIntegrationSettings>(backend::FacebookIntegrationSettings{
      options.Accounts.FacebookAppName, options.Accounts.FacebookAppId, options.Accounts.FacebookClientToken});
  backend::InstallBackend(container,
                          {.GameId = options.Game.Id,
                           .Service = service.value_or(shared::ServiceInfo{}),
                           .Project = deployment.GetSettings(options.Game.Id, *gameConfig.EnvironmentId),
                           .DesignFolder = design,
                           .PlayerFolder = GetPlayerFolder(),
                           .OutsideAccounts = StandInsFor(options.Accounts)},
                          options.BuildTimeSettings);
  container.Single<platform::LocalAttributionSdk, platform::IAttributionSdk>();
  container.Single<AdjustIntegrationSettings>(options.Accounts.Adjust);
  container.Single<AdjustService, backend::IAdjustService>();
  container.Single<interfaces::HelpshiftSettings>(
      interfaces::HelpshiftSettings{.SupportEmail = options.Accounts.SupportEmail});
  container.Single<interfaces::OperatorPages>(interfaces::OperatorPages{
      options.Accounts.TermsAndConditions, options.Accounts.Imprint, options.Accounts.PrivacyPolicy});
  container.Single<meta::StandInAdConsent, platform::IAdConsent>();
  container.Single<meta::StandInAdSdk, platform::IRewardedAdSdk>();
  container.Single<interfaces::AdMobIntegrationSettings>(
      interfaces::AdMobIntegrationSettings{options.Accounts.RewardedAdUnitIds});
  container.Single<meta::AdMobIntegrationService, interfaces::IAdMobIntegrationService>();
  meta::InstallMeta(container, options.DeviceLocale, GetPlayerFolder());
  match::InstallMatchmaking(container, options.Game.Tips);
  options.Game.Install(container, design);
  container.Single<MainState, interfaces::IMainState>(options.Game.DefaultDeck);
}

}  // namespace games
