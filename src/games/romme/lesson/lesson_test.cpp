#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/logic/test_hosted_match.h"
#include "interfaces/blimp_messages.h"

namespace romme {
namespace {

// The first match of a player, who has only half a minute for each turn here.
class RommeLessonTest : public RommeHostedMatchTest {
 protected:
  RommeLessonTest()
      : RommeHostedMatchTest({.Ruleset = RommeRuleSet::Classic,
                              .NumberOfRounds = 1,
                              .NumberOfPlayers = 3,
                              .RandomSeed = 1,
                              .MoveTimeoutFactor = 0.05F,
                              .FtueType = shared::FtueType::InteractiveTutorial},
                             0) {}

  void ReadOn(const char* words) {
    ASSERT_TRUE(RunUntil([&] { return Sees(words); })) << words;
    Run(0.5);
    scene.Click("NextButton");
  }
};

TEST_F(RommeLessonTest, CallsThePlayerWhenHeMayDrawUntilTheServicePlaysOn) {
  ReadOn("tutorial/Welcome");
  ReadOn("tutorial/SetAndSequences");
  ASSERT_EQ(Model().GetClientState(), ClientState::Deal) << "he reads fast";
  ASSERT_TRUE(RunUntil([&] { return Sees("tutorial/DrawCardFromDrawPile"); }));
  EXPECT_EQ(Model().GetClientState(), ClientState::Draw);
  scene.Click("SkipTutorialButton");
  Run(0.5);
  EXPECT_EQ(TextOf("ConfirmPopup/HeaderText"), "Einführung überspringen?");
  scene.Click("CancelButton");

  ASSERT_TRUE(RunUntil([&] { return !Get<RommeInteractiveTutorial>().IsActive(); }));
  Run(1);
  EXPECT_FALSE(Sees("tutorial/DrawCardFromDrawPile") || Sees("SkipTutorialPopup"));
  EXPECT_TRUE(Sees("OptionsMenuButton"));
  // His next turn is a normal one.
  ASSERT_TRUE(RunUntil([&] { return Model().GetClientState() == ClientState::Draw; }));
  scene.finger.Tap(Piles().GetPileView(RommePileType::Draw)->GetTopCard()->GetNode());
  ASSERT_TRUE(RunUntil([&] { return Model().IsBoardInteractable(); }));
  const RommeCardView* card = Piles().GetPileView(RommePileType::PlayerHand)->GetRommeCardViews().front();
  scene.finger.Tap(card->GetNode().ToWorld({-90, 100}));
  EXPECT_TRUE(card->IsSelected());
}

TEST_F(RommeLessonTest, WarnsNobodyWhoStillReads) {
  ASSERT_TRUE(RunUntil([&] { return Sees("tutorial/Welcome") && Model().GetClientState() == ClientState::Draw; }));
  int warnings = 0;
  struct : base::Owner {
  } listener;
  Get<foundation::IMessageBus>().Subscribe<interfaces::BlimpMessages::Show>(listener, [&](const auto&) { ++warnings; });
  const RommeCardView* card = Piles().GetPileView(RommePileType::PlayerHand)->GetRommeCardViews().front();
  scene.finger.Tap(card->GetNode().ToWorld({-90, 100}));
  Run(1);
  EXPECT_EQ(warnings, 0);
}

}  // namespace
}  // namespace romme
