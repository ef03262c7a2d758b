#include "meta_ui/test_lobby.h"

#include "backend/appengine/tracking_service.h"
#include "backend/config/config_service.h"
#include "backend/config/user_prefs_service.h"
#include "backend/install.h"
#include "interfaces/support.h"
#include "interfaces/timers.h"
#include "meta/install.h"
#include "meta_ui/widgets.h"
#include "platform/haptics.h"
#include "shell/app/overlay_services.h"
#include "shell/test_outside_services.h"
#include "shell/themes/app_theme_service.h"
#include "shell/widgets.h"

namespace meta_ui {
namespace {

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

}  // namespace

void NotedReminders::ScheduleLocalNotification(int id, const std::string& title, const std::string&,
                                               base::Duration delay) {
  scheduled[id] = {title, delay};
}

std::shared_ptr<statechart::IFsmEvent> NotedMatches::Event::CopyWith(std::any data, DataText) {
  if (const auto* lobby = std::any_cast<interfaces::SwitchToMetaGameEventData>(&data)) {
    lobbies.push_back(lobby->Screen);
  } else {
    tickets.push_back(std::any_cast<shared::TicketData>(data));
  }
  return nullptr;
}

LobbyTest::LobbyTest(const TestGame& game) {
  shell::AddShellWidgets(scene.widgets);
  AddMetaUiWidgets(scene.widgets);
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
  shell::InstallNoOutsideServices(container);
  container.Single<interfaces::HelpshiftSettings>();
  container.Single<interfaces::OperatorPages>(interfaces::OperatorPages{.Imprint = "Wer wir sind"});
  meta::InstallMeta(container, "de_DE", folder);
  game.Install(container, assets / "design");
}

LobbyTest::~LobbyTest() {
  scene.container.Stop();
  std::filesystem::remove_all(folder);
}

void LobbyTest::SetProfile(const shared::PublicProfile& profile) {
  Write(shared::PlayerProfileConstants::GetPublicProfileDocumentPath(Root, User), shared::ToDocument(profile));
}

void LobbyTest::SetInventory(std::vector<shared::Item> items) {
  Write(shared::InventoryConstants::GetInventoryDocumentPath(Root, User),
        shared::ToDocument(shared::ItemContainer{std::move(items)}));
}

void LobbyTest::SetTableGroups(const std::string& tableGroups) {
  const std::string id = "afe0bfe2-4fd5-49a8-8602-403c4565c635";
  backend.http.Reply(200, R"({"Payload":"{\"Variants\":{\")" + id + R"(\":\"new\"}}"})");
  backend.documents.contents["Default/v1/FrontendConfig/" + id + "/Variant/new"] = {{"Value", tableGroups}};
  const auto update = Get<backend::ConfigService>().CheckUpdate();
  ASSERT_TRUE(scene.WaitUntil([&] { return update.IsDone(); }));
  Get<backend::ConfigService>().ApplyUpdate();
}

void LobbyTest::Write(const std::string& path, shared::DocumentMap fields) {
  backend.documents.contents[path] = std::move(fields);
  backend.documents.Deliver(path);
  scene.Wait(0.05);
}

void LobbyTest::Start(const shared::PublicProfile& profile, std::vector<shared::Item> items) {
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

std::string LobbyTest::TextOf(const std::string& name) {
  return scene.Find(name).Get<engine::Text>()->GetText();
}

void LobbyTest::ShowOn(const std::string& name, int width, int height) {
  scene.stage.GetScreen().Resize(width, height);
  scene.Wait(0.3);
  scene.stage.SavePicture(name + "_" + std::to_string(width));
  scene.stage.GetScreen().Resize(1920, 1080);
  scene.Wait(0.1);
}

void LobbyTest::Picture(const std::string& name) {
  for (const auto& [width, suffix] : {std::pair{2400, "_wide"}, std::pair{1440, "_narrow"}, std::pair{1920, ""}}) {
    scene.stage.GetScreen().Resize(width, 1080);
    scene.Wait(0.1);
    scene.stage.SavePicture(name + suffix);
  }
}

}  // namespace meta_ui
