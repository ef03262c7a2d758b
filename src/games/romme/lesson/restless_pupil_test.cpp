// A newcomer who plays about and loses his line, and then does what the lesson says. A hundred other lessons:
//   games_tests --gtest_filter='*RestlessPupil*' --gtest_shuffle --gtest_random_seed=7 --gtest_repeat=100
#include "base/record.h"
#include "engine/hits.h"
#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/logic/test_restless_finger.h"

namespace romme {
namespace {

using Step = InteractiveTutorialStepEnum;

class RommeRestlessPupilTest : public RommeFingerTest {
 protected:
  RommeRestlessPupilTest()
      : RommeFingerTest({.Ruleset = RommeRuleSet::Classic,
                         .NumberOfRounds = 1,
                         .NumberOfPlayers = 3,
                         .RandomSeed = GetSeed(GetParam()),
                         .FtueType = shared::FtueType::InteractiveTutorial},
                        0) {
    framesBetweenCuts = 400;
    buttons.push_back("NextButton");
  }

  bool IsOver() const { return !table.places.empty(); }
  Step CurrentStep() { return Get<RommeInteractiveTutorial>().GetCurrentInteractiveTutorialStep(); }

  void PlayAbout(int seconds) {
    for (; seconds > 0; --seconds) {
      Play(1);
      LetGo();
      StayInLesson();
    }
  }
  void StayInLesson() {
    if (Sees("ConfirmPopup")) scene.Click("CancelButton");
  }

  // Looks once a second, and does what the lesson says.
  void LearnFor(int seconds) {
    for (; seconds > 0 && !IsOver(); --seconds) {
      Run(1);
      StayInLesson();
      if (!Get<RommeInteractiveTutorial>().IsActive()) {
        PlayOn();
      } else if (Sees("tutorial/" + base::NameOf(CurrentStep()))) {
        Do(CurrentStep());
      }
    }
  }
  void Do(Step step) {
    switch (step) {
      case Step::Welcome:
      case Step::SetAndSequences:
        return scene.Click("NextButton");
      case Step::SortingSet:
      case Step::SortingSequence:
        return scene.Click("SortButton/Button");
      case Step::DrawCardFromDrawPile:
        return TapPile(RommePileType::Draw);
      case Step::DrawCardFromDiscardPile:
        return TapPile(RommePileType::Discard);
      case Step::DiscardingSource1:
        return TapOrDrag(12);
      case Step::DiscardingSource2:
        return TapOrDrag(43);
      case Step::DiscardingTarget1:
      case Step::DiscardingTarget2:
        return TapPile(RommePileType::Discard);
      case Step::JokerExchangeSource:
        EXPECT_EQ(CardAtPointer(29), 29);
        return TapCard(29);
      case Step::JokerExchangeTarget:
        EXPECT_EQ(CardAtPointer(0), 0);
        return IsOneIn(2) ? TapCard(0) : scene.Drag(PlaceOfCard(29), PlaceOfCard(0));
      case Step::ManualSorting:
        return scene.Drag(PlaceOfCard(0), PlaceOfCard(16) + engine::Vec2{70, 0});
      default:
        if (Sees("CreateMeldButtons1")) scene.Click("CreateMeldButtons1");
    }
  }
  // The lesson has left him alone.
  void PlayOn() {
    if (!Model().IsLocalPlayerActive()) return;
    if (Model().GetClientState() == ClientState::Draw) return TapPile(RommePileType::Draw);
    if (Model().GetClientState() != ClientState::Meld || !Model().IsBoardInteractable()) return;
    const auto cards = Piles().GetPileView(RommePileType::PlayerHand)->GetRommeCardViews();
    const auto card =
        std::ranges::find_if(cards, [this](auto* one) { return Model().IsDiscardingCardAllowed(one->GetId()); });
    if (card != cards.end()) TapOrDrag((*card)->GetId());
  }

  // The lesson's finger may mean a card whose neighbour lies over it. Who is in front there?
  int CardAtPointer(int meant) {
    const engine::Vec2 tip = scene.finger.Find("Pointer")->GetPosition();
    int front = -1;
    for (const match::PileCardView* card : Piles().GetPileForCard(meant)->GetCardViews())
      if (engine::IsPointerOver(tip, card->GetNode())) front = card->GetId();
    return front;
  }
  engine::Vec2 PlaceOfCard(int id) { return PlaceOf(*Piles().GetPileForCard(id)->GetCardView(id)); }
  void TapCard(int id) { scene.finger.Tap(PlaceOfCard(id)); }
  void TapOrDrag(int id) {
    IsOneIn(2) ? TapCard(id) : scene.Drag(PlaceOfCard(id), PlaceOfPile(RommePileType::Discard));
  }
  void TapPile(RommePileType type) {
    if (const auto* card = Piles().GetPileView(type)->GetTopCard()) scene.finger.Tap(card->GetNode());
  }
};

TEST_P(RommeRestlessPupilTest, CanFinishTheLesson) {
  SCOPED_TRACE("seed " + std::to_string(GetSeed(GetParam())));
  for (int rest = 0; rest < 6 && !IsOver(); ++rest) {
    LearnFor(random.Next(30));
    PlayAbout(1 + random.Next(12));
  }
  LearnFor(300);
  EXPECT_TRUE(IsOver()) << "stuck at " << base::NameOf(CurrentStep());
}

INSTANTIATE_TEST_SUITE_P(All, RommeRestlessPupilTest, testing::Range(0, 10));

}  // namespace
}  // namespace romme
