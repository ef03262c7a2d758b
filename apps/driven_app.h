#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <thread>
#include <unistd.h>

#include "backend/config/feature_flags_service.h"
#include "backend/functions/backend_function.h"
#include "engine/robot.h"
#include "games/common/app.h"
#include "interfaces/inventory.h"
#include "interfaces/player_profile.h"
#include "service/hub/hosts.h"
#include "service/service.h"
#include "service/test_clock.h"
#include "shared/design/item_list.h"
#include "shared/domains/cheats.h"

// Skips the onboarding, which has tests of its own.
class NoFirstSteps final {
 public:
  void Initialize() { flags->Values[shared::DebugFeatureFlags::IsOnboardingEnabled] = false; }

 private:
  base::Inject<backend::DefaultFeatureFlags> flags;
};

// The service's clock, which can fall behind the app's, as if only the service's machine had slept.
class ServiceClock final : public service::SharedClock {
 public:
  ServiceClock(const SharedClock& clock, const std::atomic<base::Duration>& timeLost)
      : SharedClock(clock), lost(timeLost) {}
  base::Duration SinceStart() const override { return SharedClock::SinceStart() - lost.load(); }

 private:
  const std::atomic<base::Duration>& lost;
};

// The whole app with a service of its own, played by a program. Both go by the same clock, which moves only while
// nothing is under way: a match takes seconds.
class DrivenApp : public engine::Robot {
 public:
  explicit DrivenApp(games::Game drivenGame, bool withFirstSteps = false) : game(std::move(drivenGame)) {
    if (!withFirstSteps) {
      game.Install = [install = game.Install](base::Container& container, const std::filesystem::path& design) {
        install(container, design);
        container.Single<NoFirstSteps>();
      };
    }
    Screen().SetDrawsEveryFrame(false);
    StartService();
  }

  ~DrivenApp() override {
    app.reset();
    StopService();
    std::filesystem::remove_all(folder);
  }
  DrivenApp(const DrivenApp&) = delete;
  DrivenApp& operator=(const DrivenApp&) = delete;

  void StartService() {
    service = std::make_unique<service::Service>(service::ServiceOptions{.folder = folder,
                                                                         .design = "assets/design",
                                                                         .hosts = service::AllHosts(),
                                                                         .allowsCheats = true,
                                                                         .country = country},
                                                 std::make_unique<ServiceClock>(clock, timeLostByService));
  }
  void StopService() { service.reset(); }

  // Restarts the app if it runs. The same name is the same player.
  void Start(const std::string& player = "anna") {
    app.reset();
    app = std::make_unique<games::App>(Screen(), loop,
                                       games::AppOptions{.Game = game,
                                                         .FindService = [this] { return findService(); },
                                                         .PlayerFolder = folder + "/players/" + player,
                                                         .AssetFolder = assetFolder,
                                                         .BuildTimeSettings = buildTimeSettings,
                                                         .Accounts = accounts,
                                                         .DeviceLocale = deviceLocale});
  }

  static bool WaitsForService(games::App& player) {
    base::Container& scene = player.GetScene();
    return scene.Get<platform::IHttpClient>().CallsUnderWay() > 0 ||
           scene.Get<platform::WebSocketClient>().ConnectsUnderWay() > 0;
  }
  // Waiting for the service, or loading in the background.
  bool IsBusy() { return WaitsForService(*app) || loop.HasBackgroundWork(); }
  void Step() override {
    if (IsBusy()) {
      std::this_thread::yield();
    } else {
      clock.Step(std::chrono::milliseconds{16});
      if (service) service->DoWhatIsDue();
      LetTableKeepUp();
    }
    RunFrame();
  }
  // The clock waits for HTTP calls, but not for what is said at a table. A request every 100 ms gives that time to
  // arrive, however busy the machine is.
  void LetTableKeepUp() {
    if (!service || clock.SinceStart() < nextRequest) return;
    nextRequest = clock.SinceStart() + std::chrono::milliseconds{100};
    app->GetScene().Get<platform::IHttpClient>().Send({.Method = "GET", .Url = service->Info().Address + "/"}).Forget();
  }
  virtual void RunFrame() { app->GetLoop().RunFrame(); }
  engine::Finger GetFinger() override { return {app->GetStage(), app->GetLoop().GetPointer()}; }

  // False when it takes too long.
  bool RunUntil(const std::function<bool()>& condition) { return WaitUntil(condition, patience); }
  bool WaitFor(const std::string& name) {
    return RunUntil([&] { return Sees(name); });
  }
  // A newcomer signs in as a guest and takes his welcome gift. False when the lobby doesn't open.
  bool EnterLobby() {
    if (!RunUntil([this] { return Sees("GuestButton") || Sees("HomeScreen"); })) return false;
    Wait(0.5);
    if (Sees("GuestButton")) Click("GuestButton");
    if (!WaitFor("HomeScreen")) return false;
    Wait(1);
    if (!Sees("WelcomeGiftPopup")) return true;
    Click("CollectButton");
    return RunUntil([this] { return !Sees("WelcomeGiftPopup"); });
  }
  int Chips() {
    return shared::ItemListExtensions::GetAmount(Get<interfaces::IInventoryService>().Inventory(),
                                                 shared::ItemConstants::SC);
  }
  // Uses a developer's cheat. False when it takes too long.
  bool GrowTo(int level) {
    // While the lobby still opens, a new level would first bring up the league.
    Wait(1);
    struct Cheats {
      backend::Quiet<shared::CheatsRequests::SetLevel> SetLevel;
    };
    const auto cheats = app->GetScene().Create<Cheats>();
    const auto growth = cheats->SetLevel({.LevelToSet = level});
    const auto& profiles = Get<interfaces::IPlayerProfileService>();
    return RunUntil([&] { return growth.IsDone() && profiles.MyPublicProfile()->Level == level; });
  }

  template <class T>
  T& Get() {
    return app->GetScene().Get<T>();
  }

  // Never closed: graphics drivers don't free all the memory of a window.
  static engine::Screen& Screen() {
    static engine::Screen& screen = *new engine::Screen("Test", 1920, 1080);
    return screen;
  }

  games::Game game;
  // How many seconds a condition may take to come true.
  double patience = 1200;
  std::function<shared::ServiceInfo()> findService = [this] { return *shared::ReadServiceInfo(folder); };
  std::filesystem::path assetFolder = "assets";
  // The player's country, which the service is given when it starts, and the language of his device.
  std::string country = "DE";
  std::string deviceLocale = "de_DE";
  // Other runs on this machine have their own.
  std::string folder = std::filesystem::temp_directory_path() / ("driven_app_" + std::to_string(getpid()));
  interfaces::BuildTimeSettings buildTimeSettings;
  games::OutsideAccounts accounts;
  service::SharedClock clock;
  std::atomic<base::Duration> timeLostByService{};
  base::Duration nextRequest{};
  std::unique_ptr<service::Service> service;
  base::MainLoop loop{clock};
  std::unique_ptr<games::App> app;
};
