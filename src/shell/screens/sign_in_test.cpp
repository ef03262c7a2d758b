#include "shell/screens/sign_in.h"

#include "engine/widgets/image.h"
#include "shell/screens/test_screens.h"
#include "statechart/fsm_domain.h"

namespace shell {
namespace {

using interfaces::UiCanvasList;

class SignInTest : public ShellScreensTest {
 protected:
  SignInTest() {
    scene.container.Instance(catalog);
    scene.container.Instance(settings);
    scene.container.Instance(flags);
    scene.container.Single<backend::FacebookIntegrationSettings>(backend::FacebookIntegrationSettings{.AppId = "app"});
    scene.container.Single<backend::FeatureFlagsService, backend::IFeatureFlagsService>();
  }
  void TellUser(const std::string& userId) {
    backend::FirebaseMessages::Authenticated message;
    message.FirebaseUser.UserId = userId;
    scene.GetBus().Publish(message);
  }
  void TellPlatformId(const std::string& id) {
    interfaces::PlayerProfileMessages::MyPrivateProfileUpdated message;
    message.MyPrivateProfile.PlatformUserId = id;
    scene.GetBus().Publish(message);
  }

  interfaces::BuildTimeSettings settings{.SignInWithAppleEnabled = true};
  backend::DefaultFeatureFlags flags{{{backend::BaseFeatureFlags::FacebookEnabled, true}}};
};

TEST_F(SignInTest, TheLoadingScreenShowsWhoPlaysAsSoonAsItIsKnown) {
  Start();
  Open(catalog.LoadingScreen, {}, UiCanvasList::LoadingScreen);
  auto ids = [&] { return scene.Find("UserIdText").Get<engine::Text>()->GetText(); };
  EXPECT_EQ(ids(), "");
  TellPlatformId("K7QX-2M9F");
  EXPECT_EQ(ids(), " (K7QX-2M9F)");
  TellUser("Zq83kTfN1mXb7RwLp20c");
  EXPECT_EQ(ids(), "Zq83kTfN1mXb7RwLp20c (K7QX-2M9F)");
  scene.Wait(0.5);
  SavePictures("loading");
}

class GameStartTest : public SignInTest, public testing::WithParamInterface<const char*> {};

TEST_P(GameStartTest, HasAPictureOfItsOwn) {
  scene.views.SetGameFolder(GetParam());
  Start();
  Open(catalog.LoadingScreen, {}, UiCanvasList::LoadingScreen);
  scene.stage.SavePicture(std::string{"loading_"} + GetParam());
  EXPECT_EQ(scene.Find("LoadingScreen").GetInChildren<engine::Image>()->GetSprite()->GetName(),
            std::string{"felt/"} + GetParam());
}
INSTANTIATE_TEST_SUITE_P(Games, GameStartTest, testing::Values("maumau", "romme", "tarot"));

TEST_F(SignInTest, EachWayToSignInFindsTheLoadingScreenOpen) {
  Start();
  statechart::FsmDomain domain;
  std::string chosen;
  interfaces::AuthenticationScreenUiData data;
  const auto chart = domain.CreateFsm([&](const statechart::FsmCreateArgs& args) {
    auto& waiting = args.Editor.State("waiting");
    args.Editor.Initial().Transition().Target(waiting);
    const auto way = [&](const char* name) {
      statechart::IFsmEvent& event = domain.CreateEvent(name);
      waiting.Event(event).Effect([this, &chosen, name] {
        EXPECT_NO_THROW(scene.Find("LoadingScreen"));
        chosen = name;
      });
      return &event;
    };
    data.SignInAsGuestEvent = way("guest");
    data.SignInWithGooglePlayEvent = way("games");
    data.SignInWithAppleEvent = way("device");
    data.SignInWithFacebookEvent = way("network");
  });
  chart->Start();
  // In the app, start-up has already shown it.
  scene.GetUi().Preload(catalog.LoadingScreen, UiCanvasList::LoadingScreen);
  Open(catalog.AuthenticationScreen, data, UiCanvasList::Screens);
  SavePictures("sign_in");
  for (const auto& [button, name] : std::map<std::string, std::string>{{"GuestButton", "guest"},
                                                                       {"GooglePlayButton", "games"},
                                                                       {"SignInWithAppleButton", "device"},
                                                                       {"ConnectWithFacebookButton", "network"}}) {
    scene.Click(button);
    EXPECT_EQ(chosen, name);
    scene.GetUi().Close(catalog.LoadingScreen, UiCanvasList::LoadingScreen);
    scene.Wait(0.5);
  }
}

TEST_F(SignInTest, WaysThatTheAppLacksLeaveNoGap) {
  settings.SignInWithAppleEnabled = false;
  flags.Values.clear();
  Start();
  Open(catalog.AuthenticationScreen, interfaces::AuthenticationScreenUiData{}, UiCanvasList::Screens);
  SavePictures("sign_in_few");
  EXPECT_THROW(scene.Find("SignInWithAppleButton"), base::Error);
  EXPECT_THROW(scene.Find("ConnectWithFacebookButton"), base::Error);
  EXPECT_EQ(scene.Find("GooglePlayButton").GetParent()->GetSize().y, 712 - 2 * 112);
  EXPECT_TRUE(scene.Sees("AccountText"));
}

TEST_F(SignInTest, WhereNoAccountCanBeHadNoneIsAdvertised) {
  settings.GooglePlayServicesEnabled = settings.SignInWithAppleEnabled = false;
  flags.Values.clear();
  Start();
  Open(catalog.AuthenticationScreen, interfaces::AuthenticationScreenUiData{}, UiCanvasList::Screens);
  SavePictures("sign_in_guest");
  EXPECT_TRUE(scene.Sees("GuestButton"));
  EXPECT_FALSE(scene.Sees("AccountText"));
}

}  // namespace
}  // namespace shell
