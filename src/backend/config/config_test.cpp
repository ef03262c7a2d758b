#include "backend/appengine/tracking_service.h"
#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "backend/config/user_prefs_service.h"
#include "backend/test_surroundings.h"

namespace backend {
namespace {

class ConfigServiceTest : public BackendTest {
 protected:
  void SetUp() override {
    container.Single<ConfigService>(shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat));
    container.Start();
  }
  ConfigService& Config() { return container.Get<ConfigService>(); }
  void ListVariant(const std::string& id) {
    http.Reply(200, R"({"Payload":"{\"Variants\":{\")" + id + R"(\":\"r1\"}}"})");
  }
};

TEST_F(ConfigServiceTest, TakesWhatTheBackendHasInForce) {
  const std::string id = Config().Values().Levels.Id.ToText();
  ListVariant(id);
  documents.contents["Default/v1/FrontendConfig/" + id + "/Variant/r1"] = {{"Value", R"([{"XpToNextLevel":7}])"}};
  EXPECT_TRUE(Config().CheckUpdate().Result());
  Config().ApplyUpdate();
  EXPECT_EQ(Config().Values().Levels->at(0).XpToNextLevel, 7);
  EXPECT_EQ(Config().Values().Levels.Revision.Hash, "r1");
}

TEST_F(ConfigServiceTest, AnythingElseChangesNothing) {
  ListVariant("00000000-0000-0000-0000-000000000001");
  EXPECT_FALSE(Config().CheckUpdate().Result());
  // The listed document is missing.
  const std::string id = Config().Values().Packs.Id.ToText();
  ListVariant(id);
  EXPECT_FALSE(Config().CheckUpdate().Result());
  // It is there, but can't be read.
  ListVariant(id);
  documents.contents["Default/v1/FrontendConfig/" + id + "/Variant/r1"] = {{"Value", shared::DocumentMap{}}};
  EXPECT_FALSE(Config().CheckUpdate().Result());
  http.Reply(200, R"({"ErrorCode":1})");
  EXPECT_THROW(Config().CheckUpdate().Result(), base::Error);
}

class FakeTester final : public interfaces::ITester, public interfaces::IDemoLoopRunner {
 public:
  const std::optional<std::map<std::string, bool>>& MockFeatureFlags() const override { return flags; }
  void SealFeatureFlags() override { isSealed = true; }
  interfaces::ITester* Tester() const override { return isRunning ? const_cast<FakeTester*>(this) : nullptr; }
  std::optional<std::map<std::string, bool>> flags{{{"mocked", true}}};
  bool isSealed = false;
  bool isRunning = false;
};

class FakeConsole final : public IFeatureFlagOverrides {
 public:
  std::optional<bool> Find(const std::string& flagId) const override {
    return flagId == "forced" ? std::optional{false} : std::nullopt;
  }
};

TEST(FeatureFlagsTest, TheStrongestSourceWins) {
  base::Container container;
  DefaultFeatureFlags defaults{
      {{"plain", true}, {"remote", false}, {"text", false}, {"forced", true}, {"mocked", false}}};
  FakeTester tester;
  container.Instance(defaults);
  container.Instance<FakeTester, interfaces::IDemoLoopRunner>(tester);
  container.Single<FakeConsole, IFeatureFlagOverrides>();
  container.Single<FeatureFlagsService, IFeatureFlagsService>();
  container.Start();
  auto& flags = container.Get<IFeatureFlagsService>();
  using Source = FeatureFlagValueSource;

  EXPECT_EQ(flags.GetFlag("remote"), (FeatureFlagValue{false, Source::Default}));
  const std::map<std::string, base::FreeValue> login{{"remote", boost::json::value(true)},
                                                     {"text", boost::json::value("true")},
                                                     {"unknown", boost::json::value(true)}};
  flags.Update(login);
  EXPECT_THROW(flags.Update(login), base::Error);
  EXPECT_EQ(flags.GetFlag("remote"), (FeatureFlagValue{true, Source::RemoteConfig}));
  EXPECT_EQ(flags.GetFlag("text"), (FeatureFlagValue{false, Source::Default}));
  EXPECT_EQ(flags.GetFlag("unknown"), (FeatureFlagValue{false, Source::Missing}));
  EXPECT_EQ(flags.GetFlag("forced"), (FeatureFlagValue{false, Source::DeveloperConsole}));
  EXPECT_FALSE(tester.isSealed);

  tester.isRunning = true;
  EXPECT_EQ(flags.GetFlag("mocked"), (FeatureFlagValue{true, Source::TestMock}));
  EXPECT_EQ(flags.GetFlag("remote"), (FeatureFlagValue{false, Source::Default}));
  EXPECT_TRUE(tester.isSealed);
}

class PreferencesTest : public BackendTest {
 protected:
  PreferencesTest() { std::filesystem::remove(file); }
  void SetUp() override {
    container.Single<platform::LocalPreferences, platform::ILocalPreferences>(file);
    container.Single<UserPrefsService, interfaces::IUserPrefsService>();
    container.Single<platform::LocalDeviceInfo, platform::IDeviceInfo>();
    container.Single<Tracker, ITracker>();
    container.Start();
  }
  void LoseFocus() { container.Get<foundation::IMessageBus>().Publish(interfaces::AppMessages::OnApplicationFocus{}); }

  const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "backend_preferences.json";
  const std::string document = "Default/v1/UserPrefs/anna";
};

TEST_F(PreferencesTest, ChangesAreWrittenWhenTheAppLosesTheFocus) {
  documents.contents[document] = {{"CardSuitColors", 2}, {"Other", "device"}};
  auto& service = container.Get<interfaces::IUserPrefsService>();
  EXPECT_EQ(service.Remote(), nullptr);
  service.InitializeUserPrefs("anna").Result();
  EXPECT_EQ(service.Remote()->GetInt("CardSuitColors"), 2);
  EXPECT_TRUE(service.Remote()->GetBool("VibrationsEnabled", true));
  EXPECT_THROW(service.Remote()->GetBool("Other"), base::Error);

  LoseFocus();
  EXPECT_EQ(documents.writes, 0);
  service.Remote()->SetBool("VibrationsEnabled", false);
  documents.isWriteRefused = true;
  LoseFocus();
  documents.isWriteRefused = false;
  LoseFocus();
  LoseFocus();
  EXPECT_EQ(documents.writes, 2);
  EXPECT_EQ(documents.contents[document].at("VibrationsEnabled"), shared::DocumentValue(false));
}

TEST_F(PreferencesTest, AValueSetDuringTheWriteGoesOutWithTheNext) {
  auto& service = container.Get<interfaces::IUserPrefsService>();
  service.InitializeUserPrefs("anna").Result();
  service.Remote()->SetInt("A", 1);
  documents.pendingWrite.emplace();
  LoseFocus();
  EXPECT_FALSE(service.Save().IsDone()) << "who quits now waits for what is on its way";
  service.Remote()->SetInt("A", 2);
  documents.pendingWrite->SetResult();
  documents.pendingWrite.reset();
  LoseFocus();
  EXPECT_EQ(documents.contents[document].at("A"), shared::DocumentValue(2));
}

TEST_F(PreferencesTest, LocalOnesBelongToOnePlayerOfOneGame) {
  auto& service = container.Get<interfaces::IUserPrefsService>();
  service.InitializeUserPrefs("anna").Result();
  // The second time changes nothing, and must not hide the first.
  for (int time = 0; time < 2; ++time) service.Local()->SetBool("BatterySaverEnabled", true);
  service.Local()->Save().Result();
  EXPECT_EQ(platform::LocalPreferences(file).GetInt("skt_prod_anna_BatterySaverEnabled"), 1);
}

TEST_F(PreferencesTest, ScreensWaitForTheLoginAndEventsAreNumbered) {
  auto& tracker = container.Get<ITracker>();
  tracker.LoadingStep(LoadingSteps::LoginSuccessful);
  tracker.EnterScreen("Home", "");
  tracker.ScreenAction("Home", "Click");
  EXPECT_TRUE(http.requests.empty());
  for (int event = 0; event < 3; ++event) http.Reply(200, "{}");
  tracker.FlushPreLoginEvents();
  tracker.Ftue("start_first_game", {});
  ASSERT_EQ(http.requests.size(), 3u);
  EXPECT_EQ(http.requests[0].Url, "http://host/TrackEvent/EnterScreen");
  EXPECT_EQ(http.requests[0].Body, R"({"Data":{"TimeZoneOffset":"00:00:00","EventId":0,"ScreenName":"Home"}})");
  EXPECT_EQ(http.requests[1].Body,
            R"({"Data":{"TimeZoneOffset":"00:00:00","EventId":1,"ScreenName":"Home","ScreenAction":"Click"}})");
  EXPECT_EQ(http.requests[2].Body,
            R"({"Data":{"TimeZoneOffset":"00:00:00","EventId":2,"FtueStep":"start_first_game"}})");
  EXPECT_EQ(platform::LocalPreferences(file).GetInt(Tracker::EventIdPlayerPrefsKey), 2);
}

TEST(TrackingUtilityTest, SortsDevicesByTheirScreen) {
  using platform::DeviceKind;
  EXPECT_EQ(TrackingUtility::GetDeviceType(DeviceKind::Handheld, 6.5F), "phone");
  EXPECT_EQ(TrackingUtility::GetDeviceType(DeviceKind::Handheld, 6.51F), "tablet");
  EXPECT_EQ(TrackingUtility::GetDeviceType(DeviceKind::Desktop, 5), "browser");
  EXPECT_FLOAT_EQ(TrackingUtility::GetScreenSize({300, 400, 100}), 5);
}

}  // namespace
}  // namespace backend
