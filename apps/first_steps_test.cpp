// Follows a new player from his first start to his first match.
#include <gtest/gtest.h>

#include "driven_app.h"
#include "engine/test_stage.h"
#include "games/skat/skat_game.h"
#include "interfaces/card_sprites.h"
#include "interfaces/tables.h"
#include "match/match_scene.h"

namespace {

class FirstStepsTest : public testing::Test {
 protected:
  void SavePicture(const std::string& name) { engine::SaveTestPicture(app.Screen(), name); }
  void ShowEverywhere(const std::string& name) {
    for (const auto& [width, height] : {std::pair{2400, 1080}, std::pair{1440, 1080}, std::pair{1920, 1080}}) {
      app.Screen().Resize(width, height);
      app.Wait(0.3);
      SavePicture(fmt::format("{}_{}", name, width));
    }
  }
  void Press(const std::string& button) {
    ASSERT_TRUE(app.WaitFor(button)) << button;
    app.Wait(0.5);
    app.Click(button);
  }
  bool IsAtTable() { return app.Get<match::MatchScene>().GetServices() != nullptr; }

  DrivenApp app{skat::SkatGame(), true};
};

TEST_F(FirstStepsTest, LeadToAMatchByTheChosenRulesAndCards) {
  app.Start();
  Press("GuestButton");
  ASSERT_TRUE(app.WaitFor("PubRulesButton"));
  app.Wait(0.5);
  ShowEverywhere("first_rules");
  const engine::Node& rules = app.Find("PubRulesButton");
  const engine::Vec2 place = rules.ToWorld(rules.GetRect().Center());
  app.Click("PubRulesButton");
  ASSERT_TRUE(app.WaitFor("ClassicTwoColors"));
  app.Wait(0.5);
  app.GetFinger().Tap(place);
  app.Wait(0.5);
  ASSERT_TRUE(app.Sees("ClassicTwoColors")) << "he has tapped his rules twice";
  ShowEverywhere("first_cards");
  app.Click("ClassicTwoColors");
  ASSERT_TRUE(app.RunUntil([this] { return IsAtTable(); }));
  EXPECT_FALSE(app.Sees("HomeScreen"));
  ASSERT_TRUE(app.WaitFor("CoreGameScreen"));
  app.Wait(3);
  SavePicture("first_match");
  EXPECT_EQ(app.Get<interfaces::ICardSpritesService>().CurrentFrontId(), "Classic");
}

// He is asked only what he has not answered yet.
TEST_F(FirstStepsTest, GoOnWhereAnEndOfTheAppHasCutThemOff) {
  app.Start();
  Press("GuestButton");
  ASSERT_TRUE(app.WaitFor("PubRulesButton"));
  app.Start();
  Press("PubRulesButton");
  ASSERT_TRUE(app.WaitFor("ClassicTwoColors"));
  app.Wait(0.5);
  app.Start();
  ASSERT_TRUE(app.RunUntil([this] { return app.Sees("PubRulesButton") || app.Sees("ClassicTwoColors"); }));
  EXPECT_FALSE(app.Sees("PubRulesButton"));
  Press("ClassicTwoColors");
  ASSERT_TRUE(app.WaitFor("CoreGameScreen"));
}

}  // namespace
