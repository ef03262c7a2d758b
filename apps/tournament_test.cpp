// Wins a prize in a tournament, from joining it to the day after its end.
#include <gtest/gtest.h>

#include "interfaces/competitions.h"
#include "shared/design/item_list.h"
#include "skat_player.h"

namespace {

struct Cheats {
  backend::Quiet<shared::CheatsRequests::CountToLeaderboard> CountToLeaderboard;
  backend::Quiet<shared::CheatsRequests::FinishTournamentEarly> FinishTournamentEarly;
};

class TournamentAppTest : public testing::Test {
 protected:
  interfaces::ITournamentsService& Tournaments() { return app.Get<interfaces::ITournamentsService>(); }
  std::shared_ptr<const interfaces::TournamentInfo> Tournament() { return Tournaments().GetClosestTournament(); }
  void Grow(int level) {
    ASSERT_TRUE(app.GrowTo(level));
    app.Wait(1);
    while (app.Sees("LevelUpScreen")) {
      app.Click("CloseButton");
      app.Wait(1);
    }
  }
  void Join() {
    app.Click("TournamentsButton");
    ASSERT_TRUE(app.WaitFor("TournamentJoinPresenter"));
    app.Wait(1);
    app.Click("Button");
    ASSERT_TRUE(app.WaitFor("TournamentActivePresenter"));
    app.Wait(1);
  }
  void PlayGame(SkatPlayer& robot) {
    app.Click("Button");
    ASSERT_TRUE(app.RunUntil([&] {
      robot.Act();
      return app.Sees("ContinueFullScreenButton");
    }));
    app.Wait(1);
    robot.SavePicture("tournament_game_end");
    EXPECT_FALSE(app.Sees("LeagueRankWidget")) << "it is his first game of the season, and counts for no league";
    app.Click("ContinueFullScreenButton");
    ASSERT_TRUE(app.WaitFor("SingleOfferPopup")) << "the lobby has its word first";
    app.Wait(1);
    app.Click("CloseButton");
    app.Wait(1);
  }

  DrivenApp app{skat::SkatGame()};
};

TEST_F(TournamentAppTest, FromJoiningToThePrize) {
  SkatPlayer robot{app};
  ASSERT_TRUE(robot.EnterLobby());
  const auto cheats = app.app->GetScene().Create<Cheats>();
  Grow(12);
  ASSERT_TRUE(app.RunUntil([&] { return Tournament() != nullptr; })) << "none runs";
  const std::string id = Tournament()->TournamentId;

  const int before = app.Chips();
  Join();
  EXPECT_EQ(before - app.Chips(), Tournament()->GetSegmentDefinition()->EntryCost.front().Amount);

  PlayGame(robot);
  ASSERT_TRUE(app.RunUntil([&] { return Tournament()->Progress->GameProgresses.size() == 1; }));
  ASSERT_TRUE(app.RunUntil([&] { return Tournaments().GetCurrentRank(id) >= 0; })) << "he has a place among others";
  const std::string userId = app.Get<backend::IFirebaseService>().GetCurrentUserId();
  const auto score = cheats->CountToLeaderboard({.LeaderboardId = id, .Uid = userId, .Score = 9000});
  ASSERT_TRUE(app.RunUntil([&] { return score.IsDone(); }));
  Tournaments().GetLeaderboard(id, true).Forget();
  ASSERT_TRUE(app.RunUntil([&] { return Tournaments().GetCurrentRank(id) == 0; }));
  app.Wait(4);
  robot.SavePicture("tournament_rank");

  const auto prize = Tournament()->GetRewardForRank(0);
  const int chips = app.Chips();
  const auto end = cheats->FinishTournamentEarly({.TournamentId = id});
  ASSERT_TRUE(app.WaitFor("ResultPresenter"));
  app.Wait(3);
  robot.SavePicture("tournament_end");
  for (int tap = 0; tap < 3; ++tap) app.Click("CloseButton");
  const int won = shared::ItemListExtensions::GetAmount(prize, "item_sc");
  ASSERT_GT(won, 0);
  ASSERT_TRUE(app.RunUntil([&] { return app.Chips() == chips + won; }));
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("ResultPresenter"); }));

  app.Start();
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  app.Wait(3);
  EXPECT_FALSE(app.Sees("ResultPresenter"));
  EXPECT_EQ(app.Chips(), chips + won) << "once";
}

TEST_F(TournamentAppTest, WhoGoesAtTheResultAndComesBackAfterTheEndHasPlayed) {
  std::optional<SkatPlayer> robot{std::in_place, app};
  ASSERT_TRUE(robot->EnterLobby());
  Grow(12);
  ASSERT_TRUE(app.RunUntil([&] { return Tournament() != nullptr; }));
  Join();
  app.Click("Button");
  ASSERT_TRUE(app.RunUntil([&] {
    robot->Act();
    return robot->model && robot->model->Phase == skat::SimSkatPhase::GameOver;
  }));
  robot.reset();
  app.app.reset();
  app.StopService();
  app.clock.Step(std::chrono::days{3});
  app.StartService();
  app.Start();
  // The clock jumps in the first frame. During WaitFor() that would count as waiting for too long.
  app.Step();
  ASSERT_TRUE(app.WaitFor("AlertPopup"));
  app.Wait(0.5);
  EXPECT_NE(app.Find("MessageText").Get<engine::Text>()->GetText().find("zu Ende"), std::string::npos);
  app.Click("OkButton");
  ASSERT_TRUE(app.WaitFor("ResultText"));
  EXPECT_TRUE(app.Find("ResultText").Get<engine::Text>()->GetText().starts_with("Platz "));
}

TEST_F(TournamentAppTest, WhoLeavesTheLobbyOpenForWeeksFindsTheNextOne) {
  SkatPlayer robot{app};
  ASSERT_TRUE(robot.EnterLobby());
  Grow(12);
  ASSERT_TRUE(app.RunUntil([&] { return Tournament() != nullptr; }));
  app.clock.SetAhead(std::chrono::days{11});
  EXPECT_TRUE(app.RunUntil([&] { return Tournament() != nullptr; }));
}

TEST_F(TournamentAppTest, AClockThatWasAheadForAWhileCostsNobodyHisGames) {
  SkatPlayer robot{app};
  ASSERT_TRUE(robot.EnterLobby());
  Grow(12);
  ASSERT_TRUE(app.RunUntil([&] { return Tournament() != nullptr; }));
  const std::string id = Tournament()->TournamentId;
  Join();
  const int chips = app.Chips();

  app.clock.SetAhead(std::chrono::days{3});
  app.Start();
  ASSERT_TRUE(app.WaitFor("ResultPresenter")) << "it seems to be over";
  app.Wait(3);
  robot.SavePicture("tournament_clock_ahead");
  app.Click("CloseButton");
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("ResultPresenter"); }));

  app.clock.SetAhead({});
  app.Start();
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  ASSERT_TRUE(app.RunUntil([&] { return Tournament() != nullptr; }));
  EXPECT_EQ(Tournament()->TournamentId, id);
  EXPECT_TRUE(Tournament()->HasJoined()) << "he has paid for it";
  EXPECT_EQ(app.Chips(), chips);
  app.Wait(3);
  Tournaments().OpenTournamentScreen(false, "Test");
  ASSERT_TRUE(app.WaitFor("TournamentActivePresenter"));
  app.Wait(1);
  robot.SavePicture("tournament_clock_right");
}

}  // namespace
