// Plays whole matches of Skat in the app against the service's machine players.
#include <gtest/gtest.h>

#include "match/cards/card_view.h"
#include "match/match_scene.h"
#include "skat_player.h"

namespace {

TEST(SkatMatchTest, IsPlayedFromTheLobbyToTheLobby) {
  DrivenApp app{skat::SkatGame()};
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

TEST(SkatMatchTest, PaysForEachPointAtACentTable) {
  DrivenApp app{skat::SkatGame()};
  SkatPlayer robot{app};
  ASSERT_TRUE(robot.EnterLobby());
  ASSERT_TRUE(app.GrowTo(6));
  app.Wait(1);
  const int before = app.Chips();
  app.Click("GameTab");
  ASSERT_TRUE(app.WaitFor("PlayButton"));
  app.Wait(0.5);
  app.Click("PlayButton");
  EXPECT_TRUE(app.RunUntil([&] {
    robot.Act();
    return app.Sees("ToLobbyButton");
  }));
  robot.SavePicture("cent_end");
  EXPECT_TRUE(app.RunUntil([&] { return app.Chips() != before; })) << "nobody has settled";
}

std::size_t CountCards(const engine::Node& node) {
  return node.GetAllInChildren<match::CardView>(true).size();
}

// Presses the back key all the time, closes the app in the middle, and falls asleep with a card in his fingers.
TEST(SkatMatchTest, ForgivesWhateverThePlayerDoes) {
  DrivenApp app{skat::SkatGame()};
  auto robot = std::make_unique<SkatPlayer>(app);
  ASSERT_TRUE(robot->EnterLobby());
  robot->SitDown();
  const auto playOn = [&](const std::function<bool()>& condition) {
    return app.RunUntil([&] {
      if (robot->MayPlayCard()) app.Get<foundation::IUiSystem>().BackButtonPressed();
      robot->Act();
      return condition();
    });
  };
  const auto hasCards = [&](std::size_t count) {
    return [&, count] { return robot->MayPlayCard() && robot->model->CardsOnHand.size() == count; };
  };
  ASSERT_TRUE(playOn(hasCards(7)));

  robot = std::make_unique<SkatPlayer>(app);
  ASSERT_TRUE(app.WaitFor("ConfirmButton")) << "he is asked whether he wants to go on";
  app.Wait(0.5);
  app.Click("ConfirmButton");
  ASSERT_TRUE(app.RunUntil([&] { return robot->MayPlayCard(); })) << "back at the same table";
  app.Wait(1);
  robot->SavePicture("rejoined");
  EXPECT_EQ(CountCards(app.app->GetStage().GetRoot()), 32u);

  const engine::Vec2 place = *robot->FindPlace(static_cast<int>(robot->model->CardsOnHand.front()));
  engine::Pointer& pointer = app.app->GetLoop().GetPointer();
  pointer.Press(place);
  for (const engine::Vec2 onTheWay : engine::WayBetween(place, place + engine::Vec2{0, 200})) {
    pointer.Move(onTheWay);
    app.Step();
  }
  const std::size_t cards = robot->model->CardsOnHand.size();
  ASSERT_TRUE(app.RunUntil([&] { return robot->model->CardsOnHand.size() < cards; })) << "the service plays for him";
  pointer.Release(place);
  app.Wait(1);
  EXPECT_EQ(CountCards(app.app->GetStage().GetRoot()), 32u);
  EXPECT_TRUE(playOn([&] { return app.Sees("ToLobbyButton"); }));
}

}  // namespace
