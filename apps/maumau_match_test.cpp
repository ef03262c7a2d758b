// Plays whole matches of Mau Mau in the app against the service's machine players.
#include <algorithm>
#include <gtest/gtest.h>

#include "games/maumau/table/maumau_hands.h"
#include "maumau_player.h"
#include "rules/maumau/rule_set.h"

namespace {

class MauMauMatchTest : public testing::TestWithParam<std::tuple<const char*, int>> {};

TEST_P(MauMauMatchTest, IsPlayedFromTheLobbyToTheLobby) {
  const auto [ruleSet, players] = GetParam();
  DrivenApp app{maumau::MauMauGame()};
  MauMauPlayer robot{app};
  PlayFromLobbyToLobby(app, robot, "maumau", ruleSet, players);
}

INSTANTIATE_TEST_SUITE_P(All, MauMauMatchTest,
                         testing::Values(std::tuple{maumau::MauMauRuleSet::German32, 4},
                                         std::tuple{maumau::MauMauRuleSet::German52, 3},
                                         std::tuple{maumau::MauMauRuleSet::CrazyEights, 2}));

TEST(MauMauComebackTest, ShowsTheTableAsItIsNow) {
  DrivenApp app{maumau::MauMauGame()};
  std::optional<MauMauPlayer> robot{std::in_place, app};
  ASSERT_TRUE(robot->EnterLobby());
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(
      {"FixedEntry_3", "table_1", {{"Ruleset", maumau::MauMauRuleSet::German32}, {"NumberOfPlayers", "3"}}});
  const double start = app.clock.UnscaledTime();
  ASSERT_TRUE(app.RunUntil([&] {
    if (robot->IsOnTheMove() && app.clock.UnscaledTime() > start + 40) return true;
    robot->Act();
    return false;
  }));
  // The app ends in the middle of his turn.
  robot.reset();
  robot.emplace(app);
  ASSERT_TRUE(app.WaitFor("ConfirmButton"));
  app.Wait(0.5);
  app.Click("ConfirmButton");
  ASSERT_TRUE(app.RunUntil([&] { return robot->IsOnTheMove(); }));
  app.Wait(0.5);
  std::vector<int> hand;
  for (const auto* card : app.Find("LocalHand").Get<maumau::MauMauLocalPlayerLocation>()->GetCardViews())
    hand.push_back(card->Id);
  std::sort(hand.begin(), hand.end());
  EXPECT_EQ(hand, robot->Round().CardsOnHand);
  EXPECT_TRUE(robot->FindPlace(robot->Round().TopDiscardCard));
}

// He chooses his rules, reads them, and plays his first match to its end.
TEST(MauMauFirstStepsTest, LeadANewPlayerThroughHisFirstMatch) {
  DrivenApp app{maumau::MauMauGame(), true};
  MauMauPlayer robot{app};
  ASSERT_TRUE(app.WaitFor("GuestButton"));
  app.Wait(0.5);
  app.Click("GuestButton");
  ASSERT_TRUE(app.WaitFor("GermanySimplifiedFourColorButton"));
  app.Wait(0.5);
  robot.SavePicture("maumau_choice");
  app.Click("GermanySimplifiedFourColorButton");
  ASSERT_TRUE(app.WaitFor("CoreGameRulesOnboardingPopup"));
  app.Wait(0.5);
  app.Click("ContinueButton");
  ASSERT_TRUE(app.WaitFor("GameRulesPopup"));
  // Nobody hurries him.
  app.Wait(60);
  ASSERT_TRUE(app.Sees("GameRulesPopup"));
  app.Click("CloseButton");
  EXPECT_TRUE(app.RunUntil([&] {
    robot.Act();
    return app.Sees("ContinueFullScreenButton");
  }));
  app.Wait(0.5);
  app.Click("ContinueFullScreenButton");
  EXPECT_TRUE(app.WaitFor("HomeScreen"));
}

TEST(MauMauFirstStepsTest, LeadToCrazyEightsElsewhere) {
  DrivenApp app{maumau::MauMauGame(), true};
  app.StopService();
  app.country = "US";
  app.deviceLocale = "en_US";
  app.StartService();
  app.Start();
  for (const char* button : {"GuestButton", "InternationalSimplifiedFourColorButton"}) {
    ASSERT_TRUE(app.WaitFor(button));
    app.Wait(0.5);
    app.Click(button);
  }
  ASSERT_TRUE(app.WaitFor("CoreGameRulesOnboardingPopup"));
  const auto& match = app.Get<match::MatchScene>().GetServices()->Get<match::MatchModel>().Match;
  EXPECT_EQ(match.GameDefinition->Ruleset, maumau::MauMauRuleSet::CrazyEights);
}

}  // namespace
