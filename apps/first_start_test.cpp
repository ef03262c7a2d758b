#include <gtest/gtest.h>

#include "driven_app.h"
#include "games/skat/skat_game.h"
#include "interfaces/inventory.h"
#include "interfaces/player_profile.h"
#include "interfaces/ui_catalog.h"

namespace {

class AppTest : public testing::Test {
 protected:
  void PlayAsGuest() {
    app.Start();
    ASSERT_TRUE(app.WaitFor("GuestButton"));
    app.Wait(0.5);
    app.Click("GuestButton");
    ASSERT_TRUE(app.WaitFor("HomeScreen"));
    app.Wait(1);
  }
  std::string PlayerName() { return app.Get<interfaces::IPlayerProfileService>().MyPublicProfile()->PlayerName; }
  // Below the folder in which all tests save theirs.
  void SavePicture(const std::string& name) {
    std::filesystem::create_directories("build/test/pictures");
    app.Screen().SavePng("build/test/pictures/" + name + ".png");
  }
  void ShowOn(const std::string& name, int width, int height) {
    app.Screen().Resize(width, height);
    app.Wait(0.3);
    SavePicture(name);
    app.Screen().Resize(1920, 1080);
  }

  DrivenApp app{skat::SkatGame(), testing::TempDir() + "first_start_test"};
};

TEST_F(AppTest, AGuestComesBackAsTheSamePlayer) {
  PlayAsGuest();
  ShowOn("home_1920x1080", 1920, 1080);
  ShowOn("home_2400x1080", 2400, 1080);
  ShowOn("home_1600x1200", 1600, 1200);
  const std::string name = PlayerName();

  app.Start();
  ASSERT_TRUE(app.RunUntil([&] { return app.Sees("GuestButton") || app.Sees("HomeScreen"); }));
  EXPECT_FALSE(app.Sees("GuestButton")) << "a known player is not asked again";
  EXPECT_EQ(PlayerName(), name);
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

}  // namespace
