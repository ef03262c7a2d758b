#include <gtest/gtest.h>

#include "base/file.h"
#include "driven_app.h"
#include "engine/test_stage.h"
#include "games/maumau/maumau_game.h"
#include "games/romme/romme_game.h"
#include "games/skat/skat_game.h"
#include "games/tarot/tarot_game.h"
#include "interfaces/audio.h"
#include "interfaces/inventory.h"
#include "interfaces/player_profile.h"
#include "interfaces/tables.h"

namespace {

class AppTest : public testing::Test {
 protected:
  explicit AppTest(games::Game game = skat::SkatGame()) : app(std::move(game)) {}

  void PlayAsGuest() {
    app.Start();
    SignInAsGuest();
  }
  void SignInAsGuest() { ASSERT_TRUE(app.EnterLobby()); }
  std::string PlayerName() { return app.Get<interfaces::IPlayerProfileService>().MyPublicProfile()->PlayerName; }
  bool ReadsError(const std::string& start) {
    return app.Sees("ErrorText") && app.Find("ErrorText").Get<engine::Text>()->GetText().starts_with(start);
  }
  void Reload() {
    app.Click("ReloadButton");
    ASSERT_TRUE(app.RunUntil([this] { return !app.Sees("ReloadButton"); }));
  }
  void SavePicture(const std::string& name) { engine::SaveTestPicture(app.Screen(), name); }
  void ShowOn(const std::string& name, int width, int height) {
    app.Screen().Resize(width, height);
    app.Wait(0.3);
    SavePicture(name);
    app.Screen().Resize(1920, 1080);
  }

  DrivenApp app;
};

TEST_F(AppTest, AGuestComesBackAsTheSamePlayer) {
  PlayAsGuest();
  ShowOn("home_1920x1080", 1920, 1080);
  ShowOn("home_2400x1080", 2400, 1080);
  ShowOn("home_1600x1200", 1600, 1200);
  const std::string name = PlayerName();
  EXPECT_EQ(app.Get<interfaces::GameConfig>().PlatformVersion, app.Get<platform::IDeviceInfo>().GetOperatingSystem())
      << "what calls to the service tell";

  app.Start();
  ASSERT_TRUE(app.RunUntil([&] { return app.Sees("GuestButton") || app.Sees("HomeScreen"); }));
  EXPECT_FALSE(app.Sees("GuestButton")) << "a known player is not asked again";
  EXPECT_EQ(PlayerName(), name);
}

TEST_F(AppTest, WhatThePlayerSetLastIsThereAtTheNextStart) {
  PlayAsGuest();
  // Without this pause, the lobby's own save after its greeting would include the rules.
  app.Wait(1);
  const std::string category = shared::TableGroupCategoryIds::FixedEntry;
  app.Get<interfaces::IRuleSetService>().SetRuleSet(category, "skat-kneipe");
  // Unlike the rules, this is saved when the app ends.
  app.Get<interfaces::IAudioService>().SetMuteChannel("Music", true);
  SDL_Event quit{};
  quit.type = SDL_QUIT;
  SDL_PushEvent(&quit);
  app.app->Run();
  app.Start();
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  EXPECT_EQ(app.Get<interfaces::IRuleSetService>().GetCurrentRuleSet(category, ""), "skat-kneipe");
  EXPECT_TRUE(app.Get<interfaces::IAudioService>().IsChannelMuted("Music"));
}

TEST_F(AppTest, TheBackKeyAtHomeAsksBeforeTheAppEnds) {
  PlayAsGuest();
  EXPECT_FALSE(app.Sees("QuitGamePopup"));
  SDL_Event key{};
  key.type = SDL_KEYDOWN;
  key.key.keysym.sym = SDLK_ESCAPE;
  SDL_PushEvent(&key);
  EXPECT_TRUE(app.WaitFor("QuitGamePopup"));
  key.key.repeat = 1;
  SDL_PushEvent(&key);
  app.Wait(0.5);
  EXPECT_TRUE(app.Sees("QuitGamePopup")) << "he still holds the key";
}

TEST_F(AppTest, TheTextsAreThereBeforeTheFirstView) {
  for (const bool isForDevelopers : {false, true}) {
    app.buildTimeSettings.EnableDevTools = isForDevelopers;
    app.Start();
    EXPECT_TRUE(app.Get<interfaces::ILocalizationService>().CurrentLanguage()) << isForDevelopers;
  }
}

TEST_F(AppTest, DevelopersSeeWhichAppRunsAlsoAfterAReload) {
  app.buildTimeSettings.EnableDevTools = true;
  app.Start();
  ASSERT_TRUE(app.WaitFor("StagingButton"));
  app.Wait(0.5);
  SavePicture("dev_launcher");
  app.Click("StagingButton");
  SignInAsGuest();
  EXPECT_TRUE(app.Sees("BottomText"));
  EXPECT_EQ(app.Get<interfaces::GameConfig>().EnvironmentId, shared::EnvironmentId::Staging);
  app.Get<interfaces::IAppService>().ReloadApp();
  ASSERT_TRUE(app.WaitFor("StagingButton"));
  app.Wait(0.5);
  app.Click("StagingButton");
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  EXPECT_TRUE(app.Sees("BottomText"));
}

TEST_F(AppTest, ADeletedAccountCanBeBroughtBack) {
  PlayAsGuest();
  const std::string name = PlayerName();
  const auto deletion = app.Get<interfaces::IAppService>().DeleteAccountAndReloadApp();
  ASSERT_TRUE(app.WaitFor("RevokeDeletionButton"));
  app.Wait(0.5);
  SavePicture("start_deleted");
  EXPECT_FALSE(app.Sees("HomeScreen"));
  app.Click("RevokeDeletionButton");
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  EXPECT_EQ(PlayerName(), name);
}

TEST_F(AppTest, WithoutItsServiceTheAppSaysSoAndGoesOnWhenItIsBack) {
  PlayAsGuest();
  app.StopService();
  app.Start();
  ASSERT_TRUE(app.WaitFor("ReloadButton"));
  app.Wait(0.5);
  SavePicture("start_offline");
  app.StartService();
  app.Click("ReloadButton");
  EXPECT_TRUE(app.WaitFor("HomeScreen"));
}

TEST_F(AppTest, AServiceThatCantStartAsksForSpaceAndNotForTheNetwork) {
  const auto find = std::exchange(app.findService, []() -> shared::ServiceInfo { throw base::Error("Disk full"); });
  // Nothing else can be written either.
  const std::string players = app.folder + "/players";
  base::WritePrivateFile(players, "in the way");
  for (const char* locale : {"de_DE", "en_GB"}) {
    app.deviceLocale = locale;
    app.Start(locale);
    ASSERT_TRUE(app.WaitFor("ReloadButton"));
    app.Wait(0.5);
    SavePicture(std::string("start_without_service_") + locale);
  }
  EXPECT_TRUE(ReadsError("We can't set up the tables"));
  Reload();
  ASSERT_TRUE(app.WaitFor("ReloadButton")) << "the disk is still full";
  app.Wait(0.5);
  app.findService = find;
  std::filesystem::remove(players);
  Reload();
  SignInAsGuest();
}

TEST_F(AppTest, WhoseProgressWasDamagedReadsItOnceAndPlaysOnAsANewGuest) {
  PlayAsGuest();
  for (const bool isPlaying : {true, false}) {
    if (!isPlaying) app.app.reset();
    app.StopService();
    base::WritePrivateFile(app.folder + "/skt.db", "damaged");
    app.StartService();
    if (!isPlaying) app.Start();
    ASSERT_TRUE(app.RunUntil([&] { return ReadsError("Dein Spielstand war beschädigt"); }));
    app.Wait(5);
    EXPECT_TRUE(ReadsError("Dein Spielstand war beschädigt")) << "whatever else fails now";
    SavePicture(isPlaying ? "damaged_while_playing" : "damaged_at_start");
    Reload();
    ASSERT_TRUE(app.WaitFor("GuestButton"));
    SignInAsGuest();
  }
  app.Start();
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  EXPECT_FALSE(app.Sees("ReloadButton"));
}

struct CountedGame {
  games::Game Game;
  // Empty where everybody sits at tables for three.
  std::string Tab;
  int PlayerCount;
};

class CountedGameTest : public AppTest, public testing::WithParamInterface<CountedGame> {
 protected:
  CountedGameTest() : AppTest(GetParam().Game) {}
};

TEST_P(CountedGameTest, ShowsTheTablesForAsManyAsThePlayerWants) {
  PlayAsGuest();
  EXPECT_GT(app.Chips(), 0) << "the welcome gift";
  auto& rules = app.Get<interfaces::IRuleSetService>();
  const std::string category = shared::TableGroupCategoryIds::FixedEntry;
  EXPECT_EQ(rules.GetCurrentPlayerCount(category), 3);
  ASSERT_EQ(app.Sees("PlayerCountTabBar"), !GetParam().Tab.empty());
  if (!GetParam().Tab.empty()) app.Click(GetParam().Tab);
  app.Wait(1);
  EXPECT_EQ(rules.GetCurrentPlayerCount(category), GetParam().PlayerCount);
  EXPECT_TRUE(app.Sees("TableWindow"));
  SavePicture("home_" + GetParam().Game.ViewFolder);
}

INSTANTIATE_TEST_SUITE_P(Games, CountedGameTest,
                         testing::Values(CountedGame{romme::RommeGame(), "", 3},
                                         CountedGame{maumau::MauMauGame(), "PlayerCountFourTabButton", 4},
                                         CountedGame{tarot::TarotGame(), "PlayerCountFiveTabButton", 5}),
                         [](const auto& info) { return info.param.Game.ViewFolder; });

}  // namespace
