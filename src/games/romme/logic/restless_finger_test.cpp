// A hundred other matches:
//   games_tests --gtest_filter='*RestlessFinger*' --gtest_shuffle --gtest_random_seed=7 --gtest_repeat=100
#include <fmt/ranges.h>

#include "games/romme/logic/test_restless_finger.h"

namespace romme {
namespace {

class RommeRestlessFingerTest : public RommeFingerTest {
 protected:
  RommeRestlessFingerTest()
      : RommeFingerTest({.Ruleset = GetParam() % 2 == 0 ? RommeRuleSet::Casual : RommeRuleSet::Classic,
                         .NumberOfRounds = 3,
                         .NumberOfPlayers = 3,
                         .RandomSeed = GetSeed(GetParam())},
                        GetSeed(GetParam()) % 3) {}

  // Lets go and waits until everything has arrived. Then the host stands still.
  void Rest() {
    LetGo();
    RunFrame();
    ASSERT_TRUE(RunUntil([this] { return line.IsQuiet(); }));
    scene.Wait(Model().GetClientState() == ClientState::Deal ? 6 : 1);
  }

  // All cards, pile by pile. The order in a hand is up to its player.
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
        const engine::Vec2 away = card->GetNode().GetLocalPosition() - card->TargetTransformValues.GetPosition();
        if (card->IsDragging() || engine::Length(away) > 1)
          text += fmt::format("{} in {}\n", card->GetNode().GetName(), pile->GetNode().GetName());
      }
    }
    return text;
  }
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

// With the last two, the line is cut while a card is under the finger, and while one flies to the discard pile.
INSTANTIATE_TEST_SUITE_P(All, RommeRestlessFingerTest, testing::Values(1, 2, 3, 20041, 30012));

}  // namespace
}  // namespace romme
