// Plays whole matches of Romme in the app against the service's machine players.
#include <gtest/gtest.h>

#include "base/record.h"
#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "romme_player.h"
#include "rules/romme/rule_set.h"

namespace {

using namespace romme;

class RommeMatchTest : public testing::TestWithParam<std::tuple<const char*, int>> {};

TEST_P(RommeMatchTest, IsPlayedFromTheLobbyToTheLobby) {
  const auto [ruleSet, players] = GetParam();
  DrivenApp app{RommeGame()};
  RommePlayer robot{app};
  PlayFromLobbyToLobby(app, robot, "romme", ruleSet, players);
}

INSTANTIATE_TEST_SUITE_P(All, RommeMatchTest,
                         testing::Values(std::tuple{RommeRuleSet::Classic, 3}, std::tuple{RommeRuleSet::Casual, 2}));

// Does what the lesson asks for, and nothing else.
class Pupil final : public RommeFinger {
 public:
  using RommeFinger::RommeFinger;
  using Step = InteractiveTutorialStepEnum;

  bool HoldsCards() const {
    const RommePileView* hand = Find(RommePileType::PlayerHand);
    return hand && hand->AmountCards() > 0;
  }
  void Act() {
    if (!IsTimeToLook()) return;
    CloseCelebration();
    ClickIfSeen("ContinueButton");
    const auto& lesson = app.Get<RommeInteractiveTutorial>();
    const Step step = lesson.GetCurrentInteractiveTutorialStep();
    const std::string name = base::NameOf(step);
    // Waits until the step is explained on the screen.
    if (!lesson.IsActive() || !app.Sees("tutorial/" + name)) return;
    SavePicture("romme_lesson_" + name);
    Do(step);
  }

 private:
  void Do(Step step) {
    switch (step) {
      case Step::Welcome:
      case Step::SetAndSequences:
        return app.Click("NextButton");
      case Step::DrawCardFromDrawPile:
        return TapPile(RommePileType::Draw);
      case Step::SortingSet:
      case Step::SortingSequence:
        return app.Click("SortButton");
      case Step::DiscardingSource1:
        return TapCard(12);
      case Step::JokerExchangeSource:
        return TapCard(29);
      case Step::DiscardingSource2:
        return TapCard(43);
      case Step::JokerExchangeTarget:
        return TapCard(0);
      case Step::DrawCardFromDiscardPile:
      case Step::DiscardingTarget1:
      case Step::DiscardingTarget2:
        return TapPile(RommePileType::Discard);
      case Step::ManualSorting:
        // Between the eight and the ten.
        return app.Drag(PlaceOf(0), PlaceOf(16) + engine::Vec2{70, 0});
      default:
        return app.Click("CreateMeldButtons1");
    }
  }
};

class RommeFirstStepsTest : public testing::Test {
 protected:
  RommeFirstStepsTest() { Press("GuestButton"); }

  void Press(const std::string& button) {
    ASSERT_TRUE(app.WaitFor(button)) << button;
    app.Wait(0.5);
    app.Click(button);
  }
  Pupil::Step CurrentStep() { return app.Get<RommeInteractiveTutorial>().GetCurrentInteractiveTutorialStep(); }
  // False when the lesson gets stuck before that.
  bool LearnUntil(const std::function<bool()>& condition) {
    return app.RunUntil([&] {
      pupil.Act();
      return condition();
    });
  }

  DrivenApp app{RommeGame(), true};
  Pupil pupil{app};
};

TEST_F(RommeFirstStepsTest, TeachANewPlayerTheGame) {
  EXPECT_TRUE(LearnUntil([&] { return app.Sees("ToLobbyButton") || app.Sees("ContinueFullScreenButton"); }))
      << "The lesson stands still at " << base::NameOf(CurrentStep());
  pupil.SavePicture("romme_lesson_end");
  app.Wait(0.5);
  app.Click(app.Sees("ToLobbyButton") ? "ToLobbyButton" : "ContinueFullScreenButton");
  EXPECT_TRUE(app.WaitFor("HomeScreen"));
}

// After a crash the lesson starts again, and can be skipped. The player still gets his chips and his first table.
TEST_F(RommeFirstStepsTest, BeginAnewAfterACrashAndCanBeSkipped) {
  ASSERT_TRUE(LearnUntil([&] { return CurrentStep() == Pupil::Step::MeldingSet2; }));
  app.Start();
  ASSERT_TRUE(app.WaitFor("tutorial/Welcome"));
  ASSERT_TRUE(LearnUntil([&] { return app.Sees("tutorial/SortingSet"); }));

  Press("SkipTutorialButton");
  Press("ConfirmButton");
  ASSERT_TRUE(app.WaitFor("CollectButton"));
  app.Wait(2);
  pupil.SavePicture("romme_first_gift");
  Press("CollectButton");
  ASSERT_TRUE(app.WaitFor("TableUnlockOnboardingPopup"));
  app.Wait(1);
  pupil.SavePicture("romme_first_table");
  Press("TableUnlockOnboardingPopup/ContinueButton");
  ASSERT_TRUE(app.RunUntil([&] { return pupil.HoldsCards(); }));
  EXPECT_FALSE(app.Get<RommeInteractiveTutorial>().IsActive());

  // He doesn't go back to the match.
  app.Start();
  ASSERT_TRUE(app.WaitFor("CancelButton"));
  app.Wait(1.5);
  Press("CancelButton");
  EXPECT_TRUE(app.WaitFor("HomeScreen"));
}

}  // namespace
