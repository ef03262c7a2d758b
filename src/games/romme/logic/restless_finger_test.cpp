// A finger that knows no rules presses, drags and lets go anywhere, while the service's own host plays on. A hundred
// other matches:
//   games_tests --gtest_filter='*RestlessFinger*' --gtest_shuffle --gtest_random_seed=7 --gtest_repeat=100
#include "games/romme/logic/test_hosted_match.h"

namespace romme {
namespace {

using engine::Vec2;

// The same matches every time, unless others are asked for.
int GetSeed(int match) {
  const bool isAskedFor = testing::GTEST_FLAG(random_seed) != 0;
  return (isAskedFor ? testing::UnitTest::GetInstance()->random_seed() : 0) * 10 + match;
}

class RommeRestlessFingerTest : public RommeHostedMatchTest, public testing::WithParamInterface<int> {
 protected:
  RommeRestlessFingerTest()
      : RommeHostedMatchTest({.Ruleset = GetParam() % 2 == 0 ? RommeRuleSet::Casual : RommeRuleSet::Classic,
                              .NumberOfRounds = 3,
                              .NumberOfPlayers = 3,
                              .RandomSeed = GetSeed(GetParam())},
                             GetSeed(GetParam()) % 3) {}

  bool IsOneIn(int count) { return random.Next(count) == 0; }

  void Play(double seconds) {
    for (double passed = 0; passed < seconds; passed += FrameTime) {
      if (!line.IsCut() && IsOneIn(3000)) line.Cut(std::chrono::seconds{1 + random.Next(20)});
      isDown ? MoveFinger() : PressSomewhere();
      RunFrame();
    }
  }
  void PressSomewhere() {
    if (!IsOneIn(6)) return;
    place = Choose();
    target = IsOneIn(3) ? place : Choose();
    isDown = true;
    scene.pointer.Press(place);
  }
  void MoveFinger() {
    place = place + (target - place) * (static_cast<float>(random.Next(10)) / 9);
    scene.pointer.Move(place);
    // With the card in his hand he may think until his time is over.
    if (IsOneIn(1000)) Run(35);
    if (IsOneIn(10)) target = Choose();
    if (!IsOneIn(12)) return;
    isDown = false;
    IsOneIn(20) ? scene.pointer.Cancel() : scene.pointer.Release(place);
  }

  Vec2 Choose() {
    switch (random.Next(7)) {
      case 0:
        // Not the menu: he would leave.
        return {static_cast<float>(random.Next(-720, 960)), static_cast<float>(random.Next(-540, 540))};
      case 1:
        return PlaceOfPile(RommePileType::Draw, 0);
      case 2:
        return PlaceOfPile(RommePileType::Discard, 0);
      case 3:
        return PlaceOfPile(RommePileType::Meld, random.Next(std::max(1, Piles().GetNextEmptyMeldIndex())));
      case 4:
        return PlaceOfButton();
      default:
        return PlaceInHand();
    }
  }
  Vec2 PlaceOfPile(RommePileType type, int index) {
    const RommePileView* pile = Piles().GetPileView(type, index);
    return pile ? pile->GetNode().ToWorld(pile->GetNode().GetRect().Center()) : place;
  }
  Vec2 PlaceOfButton() {
    const std::array names{"SortButton/Button", "CreateMeldButtons1", "CreateMeldButtons2", "ContinueButton",
                           "SkipButton"};
    const engine::Node* button = scene.finger.Find(names[static_cast<std::size_t>(random.Next(5))]);
    return button ? button->ToWorld(button->GetRect().Center()) : place;
  }
  // The corner of a card that no other one covers.
  Vec2 PlaceInHand() {
    const RommePileView* hand = Piles().GetPileView(RommePileType::PlayerHand);
    if (!hand || hand->AmountCards() == 0) return place;
    return hand->GetCardViews()[static_cast<std::size_t>(random.Next(hand->AmountCards()))]->GetNode().ToWorld(
        {-90, 100});
  }

  // Lets go and waits until all has arrived. Then the host stands still.
  void Rest() {
    if (std::exchange(isDown, false)) scene.pointer.Release(place);
    RunFrame();
    ASSERT_TRUE(RunUntil([this] { return line.IsQuiet(); }));
    scene.Wait(Model().GetClientState() == ClientState::Deal ? 6 : 1);
  }

  // All cards by their piles. The order in a hand is its player's.
  static std::string ToText(std::vector<PileSnapshot> piles) {
    std::sort(piles.begin(), piles.end(), [](const PileSnapshot& left, const PileSnapshot& right) {
      return std::pair{left.Pile.Type, left.Pile.Index} < std::pair{right.Pile.Type, right.Pile.Index};
    });
    std::string text;
    for (const PileSnapshot& pile : piles) {
      std::vector<int> ids;
      for (const RommeCardVo& card : pile.Cards) ids.push_back(card.Id);
      if (pile.Pile.Type == RommePileType::PlayerHand) std::sort(ids.begin(), ids.end());
      if (!ids.empty()) text += fmt::format("{}: {}\n", ToString(pile.Pile), fmt::join(ids, " "));
    }
    return text;
  }
  std::string TableOfHost() {
    std::vector<PileSnapshot> piles = SeatView(host.Round(), seat, false).Piles();
    for (PileSnapshot& pile : piles) {
      if (pile.Pile.Type == RommePileType::PlayerHand)
        pile.Pile.Index = Model().ConvertToLocalPlayerBasedIndex(pile.Pile.Index);
    }
    return ToText(std::move(piles));
  }
  // Cards that don't lie where their pile wants them.
  std::string FindStrayCards() {
    std::string text;
    for (const match::PileView* pile : Piles().GetPileViews()) {
      for (const match::PileCardView* card : pile->GetCardViews()) {
        const Vec2 away = card->GetNode().GetLocalPosition() - card->TargetTransformValues.GetPosition();
        if (card->IsDragging() || engine::Length(away) > 1)
          text += fmt::format("{} in {}\n", card->GetNode().GetName(), pile->GetNode().GetName());
      }
    }
    return text;
  }

  bool isDown = false;
  Vec2 place;
  Vec2 target;
};

TEST_P(RommeRestlessFingerTest, NeverLosesACard) {
  SCOPED_TRACE("seed " + std::to_string(GetSeed(GetParam())));
  for (int rest = 0; rest < 10 && table.places.empty(); ++rest) {
    Play(1 + random.Next(20));
    Rest();
    const bool areScoresShown = Piles().GetPileView(RommePileType::Temp)->AmountCards() > 0;
    if (areScoresShown || Model().GetClientState() == ClientState::RoundResult) continue;
    ASSERT_EQ(ToText(Piles().GetPileSnapshots()), TableOfHost()) << "at rest " << rest;
    ASSERT_EQ(FindStrayCards(), "") << "at rest " << rest;
  }
}

// In the last two the line is cut while a card is under the finger, and while one is on its way to the discard pile.
INSTANTIATE_TEST_SUITE_P(All, RommeRestlessFingerTest, testing::Values(1, 2, 3, 20041, 30012));

}  // namespace
}  // namespace romme
