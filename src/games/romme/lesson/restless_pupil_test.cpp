// A newcomer who plays around and loses his connection, then does what the lesson says. A hundred other lessons:
//   games_tests --gtest_filter='*RestlessPupil*' --gtest_shuffle --gtest_random_seed=7 --gtest_repeat=100
#include <set>

#include "base/record.h"
#include "engine/hits.h"
#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/logic/test_restless_finger.h"

namespace romme {
namespace {

using namespace std::chrono_literals;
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
    if (Sees("PlayerProfilePopup")) scene.Click("PlayerProfilePopup/CloseButton");
  }

  // Looks once a second, and does what the lesson says.
  void LearnFor(int seconds) {
    for (; seconds > 0 && !IsOver(); --seconds) {
      Run(1);
      StayInLesson();
      if (!Get<RommeInteractiveTutorial>().IsActive()) {
        PlayOn();
      } else if (IsAsked()) {
        Do(CurrentStep());
      }
    }
  }
  bool IsAsked() { return Sees("tutorial/" + base::NameOf(CurrentStep())); }

  // The machine sleeps, and its connection may or may not survive that.
  void Rest(std::chrono::seconds length) {
    scene.stage.Step(base::ToSeconds(length));
    if (IsOneIn(2)) line.Cut(std::chrono::seconds{1});
    Run(3);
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
        return FollowPointer(0);
      default:
        if (Sees("CreateMeldButtons1")) scene.Click("CreateMeldButtons1");
    }
  }
  // The lesson was given up, so he plays as in any match.
  void PlayOn() {
    if (!Model().IsLocalPlayerActive()) return;
    if (Model().GetClientState() == ClientState::Draw) return TapPile(RommePileType::Draw);
    if (Model().GetClientState() != ClientState::Meld || !Model().IsBoardInteractable()) return;
    const auto cards = Piles().GetPileView(RommePileType::PlayerHand)->GetRommeCardViews();
    const auto card =
        std::ranges::find_if(cards, [this](auto* one) { return Model().IsDiscardingCardAllowed(one->GetId()); });
    if (card != cards.end()) TapOrDrag((*card)->GetId());
  }

  // Which card is in front at the pointer's tip? A neighbour may cover the one that it points at.
  int CardAtPointer(int meant) {
    const engine::Vec2 tip = scene.finger.Find("Pointer")->GetPosition();
    int front = -1;
    for (const match::PileCardView* card : Piles().GetPileForCard(meant)->GetCardViews())
      if (engine::IsPointerOver(tip, card->GetNode())) front = card->GetId();
    return front;
  }
  // Grabs the card at any spot, and lets it go where the lesson's finger points, or a little beside it.
  void FollowPointer(int id) {
    const engine::Node& card = Piles().GetPileForCard(id)->GetCardView(id)->GetNode();
    const auto within = [this](int reach) { return static_cast<float>(random.Next(-reach, reach + 1)); };
    const engine::Vec2 tip = scene.finger.Find("Pointer")->GetPosition();
    const Step step = CurrentStep();
    scene.Drag(card.ToWorld({within(110), within(100)}), tip + engine::Vec2{within(12), within(12)});
    EXPECT_NE(CurrentStep(), step) << "he has done what he was shown";
  }
  engine::Vec2 PlaceOfCard(int id) { return PlaceOf(*Piles().GetPileForCard(id)->GetCardView(id)); }
  void TapCard(int id) { scene.finger.Tap(PlaceOfCard(id)); }
  void TapOrDrag(int id) {
    onlyTaps || IsOneIn(2) ? TapCard(id) : scene.Drag(PlaceOfCard(id), PlaceOfPile(RommePileType::Discard));
  }
  void TapPile(RommePileType type) {
    if (const auto* card = Piles().GetPileView(type)->GetTopCard()) scene.finger.Tap(card->GetNode());
  }

  // Dragging a card straight to its pile skips a step.
  bool onlyTaps = false;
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

TEST_P(RommeRestlessPupilTest, GoesOnAfterEveryRest) {
  constexpr std::array Rests{5s, 40s, 1200s, 32400s, 86400s};
  const auto index = static_cast<std::size_t>(GetParam());
  scene.stage.GetScreen().Resize(std::array{1920, 1440, 2400}.at(index % 3), 1080);
  onlyTaps = true;
  std::set<Step> rested;
  for (int seconds = 0; seconds < 200 && !IsOver(); ++seconds) {
    Run(1);
    if (!IsAsked()) continue;
    if (rested.insert(CurrentStep()).second) {
      Rest(Rests.at(index % Rests.size()));
    } else {
      Do(CurrentStep());
    }
  }
  EXPECT_EQ(rested.size(), InteractiveTutorialStepOrder::OrderList.size() - 2) << "all but the first and the last";
  EXPECT_EQ(CurrentStep(), Step::Final);
  scene.stage.GetScreen().Resize(1920, 1080);
}

INSTANTIATE_TEST_SUITE_P(All, RommeRestlessPupilTest, testing::Range(0, 10));

}  // namespace
}  // namespace romme
