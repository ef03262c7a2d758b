#pragma once

#include "backend/appengine/tracking_service.h"
#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "backend/config/user_prefs_service.h"
#include "backend/install.h"
#include "backend/test_surroundings.h"
#include "foundation/test_scene.h"
#include "games/common/widgets.h"
#include "games/skat/skat_game.h"
#include "interfaces/audio.h"
#include "interfaces/inventory.h"
#include "interfaces/main_state.h"
#include "interfaces/player_profile.h"
#include "interfaces/test_sounds.h"
#include "interfaces/timers.h"
#include "interfaces/ui_canvas_list.h"
#include "match/install.h"
#include "meta/install.h"
#include "meta/support/local_support_desk.h"
#include "platform/haptics.h"
#include "shared/domains/matchmaking.h"
#include "shared/firebase/document_record.h"
#include "shell/app/overlay_services.h"
#include "shell/screens/coming_soon.h"
#include "shell/screens/test_screens.h"
#include "shell/test_outside_services.h"
#include "shell/themes/app_theme_service.h"
#include "statechart/fsm_domain.h"

namespace games {

class NoTimers final : public interfaces::ITimerService {
 public:
  base::Task<> TimerStartListen() override { return base::Task<>::Done(); }
  void TimerStopListen() override {}
  const interfaces::TimerMap& TimerDict() const override { return timers; }
  std::optional<shared::TimerVO> TryGetTimer(const std::string&) const override { return {}; }
  bool IsTimerRunning(const std::string&) const override { return false; }

 private:
  interfaces::TimerMap timers;
};

// What the device would show while the app is closed, by id.
class NotedReminders final : public backend::INotificationService {
 public:
  struct Reminder {
    std::string Title;
    base::Duration Delay;
  };
  bool IsRunning() const override { return true; }
  base::Task<> RequestPushNotificationConsent() override { return base::Task<>::Done(); }
  bool PushNotificationsEnabled() const override { return true; }
  void Start() override {}
  void ScheduleLocalNotification(int id, const std::string& title, const std::string&, base::Duration delay) override {
    scheduled[id] = {title, delay};
  }
  void CancelNotification(int id) override { scheduled.erase(id); }
  void CancelAllNotifications() override { scheduled.clear(); }

  std::map<int, Reminder> scheduled;
};

// Notes the matches that would start, and the screens of the lobby that players would come back to.
class NotedMatches final : public interfaces::IMainState {
 public:
  class Event final : public statechart::IFsmEvent {
   public:
    std::string ToString() const override { return "start"; }
    int GetId() const override { return 1; }
    void Trigger() override {}
    std::shared_ptr<IFsmEvent> CopyWith(std::any data, std::string) override {
      if (const auto* lobby = std::any_cast<interfaces::SwitchToMetaGameEventData>(&data)) {
        lobbies.push_back(lobby->Screen);
      } else {
        tickets.push_back(std::any_cast<shared::TicketData>(data));
      }
      return nullptr;
    }
    void Dispose() override {}
    std::vector<shared::TicketData> tickets;
    std::vector<std::string> lobbies;
  };
  void SetupStateChart(const statechart::FsmCreateArgs&) override {}
  statechart::IFsmEvent& StartCoreGameEvent() const override { return event; }
  statechart::IFsmEvent& SwitchToMetaGameEvent() const override { return event; }
  mutable Event event;
};

// A game as tests start it: without its tables.
struct TestGame {
  shared::GameId Id = shared::GameId::Skat;
  std::string ViewFolder = "skat";
  void (*AddWidgets)(engine::WidgetRegistry& registry) = skat::AddSkatWidgets;
  void (*Install)(base::Container& container, const std::filesystem::path& designFolder) = skat::InstallSkat;
};

// A lobby with its real services and views, that of Skat unless told otherwise. The test plays the service: it writes
// the player's documents.
class LobbyTest : public testing::Test {
 protected:
  explicit LobbyTest(const TestGame& game = {}) {
    AddCommonWidgets(scene.widgets);
    game.AddWidgets(scene.widgets);
    scene.views.SetGameFolder(game.ViewFolder);
    base::Container& container = scene.container;
    backend.Install(container);
    const auto assets = engine::TestStage::AssetFolder();
    container.Single<backend::ConfigService>(shared::DesignFolder(assets / "design", game.Id));
    container.Single<backend::FeatureFlagsService, backend::IFeatureFlagsService>();
    container.Single<backend::UserPrefsService, interfaces::IUserPrefsService>();
    container.Single<backend::Tracker, backend::ITracker>();
    backend::InstallFunctions(container);
    container.Single<platform::LocalDeviceInfo, platform::IDeviceInfo>();
    container.Single<platform::LocalPreferences, platform::ILocalPreferences>(folder / "preferences.json");
    container.Single<shell::LocalizationCatalog>();
    container.Single<shell::LocalizationService, interfaces::ILocalizationService>(
        assets / "texts", interfaces::SystemLanguage::German, game.ViewFolder);
    container.Single<shell::L10N>();
    container.Single<interfaces::AudioCatalog>();
    container.Single<interfaces::NotedSounds, interfaces::IAudioService>();
    container.Single<NoTimers, interfaces::ITimerService>();
    container.Single<shell::AppThemeCatalog>();
    container.Single<shell::AppThemeService, interfaces::IAppThemeService>();
    container.Single<platform::LocalHaptics, platform::IHaptics>();
    container.Single<shell::FadeTransitionService, interfaces::IFadeTransitionService>();
    container.Instance<NotedMatches, interfaces::IMainState>(matches);
    container.Instance<interfaces::IAppService>(app);
    container.Instance<NotedReminders, backend::INotificationService>(reminders);
    container.Single<statechart::FsmDomain, statechart::IFsmDomain>();
    shell::InstallNoOutsideServices(container);
    container.Single<interfaces::HelpshiftSettings>();
    container.Single<interfaces::OperatorPages>(interfaces::OperatorPages{.Imprint = "Wer wir sind"});
    meta::InstallMeta(container, "de_DE", folder);
    match::InstallMatchmaking(container, {"AllGames_1"});
    game.Install(container, assets / "design");
  }
  ~LobbyTest() override {
    scene.container.Stop();
    std::filesystem::remove_all(folder);
  }

  template <class T>
  T& Get() {
    return scene.container.Get<T>();
  }

  // What the service writes reaches the app at once.
  void SetProfile(const shared::PublicProfile& profile) {
    Write(shared::PlayerProfileConstants::GetPublicProfileDocumentPath(Root, User), shared::ToDocument(profile));
  }
  void SetInventory(std::vector<shared::Item> items) {
    Write(shared::InventoryConstants::GetInventoryDocumentPath(Root, User),
          shared::ToDocument(shared::ItemContainer{std::move(items)}));
  }
  void Write(const std::string& path, shared::DocumentMap fields) {
    backend.documents.contents[path] = std::move(fields);
    backend.documents.Deliver(path);
    scene.Wait(0.05);
  }

  void Start(const shared::PublicProfile& profile, std::vector<shared::Item> items) {
    scene.Start();
    const auto texts = Get<interfaces::ILocalizationService>().Init();
    const auto preferences = Get<interfaces::IUserPrefsService>().InitializeUserPrefs(User);
    const auto profiles = Get<interfaces::IPlayerProfileService>().MyProfilesStartListen();
    const auto inventory = Get<interfaces::IInventoryService>().InventoryStartListen();
    Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User),
          shared::ToDocument(shared::PrivateProfile{}));
    SetProfile(profile);
    SetInventory(std::move(items));
    ASSERT_TRUE(scene.WaitUntil(
        [&] { return texts.IsDone() && preferences.IsDone() && profiles.IsDone() && inventory.IsDone(); }));
  }

  bool Sees(const std::string& name) { return scene.Sees(name); }
  std::string TextOf(const std::string& name) { return scene.Find(name).Get<engine::Text>()->GetText(); }

  void ShowOn(const std::string& name, int width, int height) {
    scene.stage.GetScreen().Resize(width, height);
    scene.Wait(0.3);
    scene.stage.SavePicture(name + "_" + std::to_string(width));
    scene.stage.GetScreen().Resize(1920, 1080);
    scene.Wait(0.1);
  }
  // On phones of all widths.
  void Picture(const std::string& name) {
    for (const auto& [width, suffix] : {std::pair{2400, "_wide"}, std::pair{1440, "_narrow"}, std::pair{1920, ""}}) {
      scene.stage.GetScreen().Resize(width, 1080);
      scene.Wait(0.1);
      scene.stage.SavePicture(name + suffix);
    }
  }

  static constexpr const char* Root = "Default/v1";
  static constexpr const char* User = "anna";
  // The player's own. Other runs on this machine have theirs.
  const std::filesystem::path folder =
      std::filesystem::path{testing::TempDir()} / ("lobby_test_" + std::to_string(getpid()));
  foundation::TestScene scene;
  backend::ScriptedBackend backend{scene.stage.GetClock()};
  NotedMatches matches;
  NotedReminders reminders;
  shell::TestApp app;
};

}  // namespace games
