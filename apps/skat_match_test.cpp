// Plays whole matches of Skat in the app against the service's machine players.
#include <gtest/gtest.h>

#include "match/match_scene.h"
#include "skat_player.h"

namespace {

TEST(SkatMatchTest, IsPlayedFromTheLobbyToTheLobby) {
  DrivenApp app{skat::SkatGame()};
  app.patience = std::chrono::seconds{240};
  SkatPlayer robot{app};
  ASSERT_TRUE(robot.EnterLobby());
  robot.SitDown();
  EXPECT_TRUE(app.RunUntil([&] {
    robot.Act();
    return app.Sees("ToLobbyButton");
  }));
  EXPECT_TRUE(robot.phases.contains(skat::SimSkatPhase::Play));
  robot.SavePicture("end");
  app.Wait(0.5);
  app.Click("ToLobbyButton");
  EXPECT_TRUE(app.RunUntil([&] { return !app.Get<match::MatchScene>().GetServices() && app.Sees("HomeScreen"); }));
}

}  // namespace
