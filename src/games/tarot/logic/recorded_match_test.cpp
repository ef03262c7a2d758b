#include "games/tarot/logic/test_match.h"
#include "games/tarot/model/tarot_client_model.h"
#include "interfaces/ui_catalog.h"

namespace tarot {
namespace {

using Key = TarotGameServerMessageKey;

class TarotRecordedMatchTest : public TarotMatchTest, public testing::WithParamInterface<const char*> {
 protected:
  enum class Way { Live, Instant, Cut };
};

// The player sees the match live, catches up with all of it, or with the parts that he missed while disconnected. What
// the last round has left on the table must not matter either.
TEST_P(TarotRecordedMatchTest, EndsWithTheSamePilesHoweverItIsSeen) {
  std::vector<std::map<std::string, std::vector<int>>> live;
  for (const auto way : {Way::Live, Way::Instant, Way::Cut}) {
    std::size_t compared = 0;
    Open(GetParam());
    ApplyUntil(Key::RoundSetup, way == Way::Instant);
    for (std::size_t step = 0; !IsOver(); ++step) {
      ApplyNext(way == Way::Instant || (way == Way::Cut && step % 50 > 25));
      if (way == Way::Live) scene.Wait(lastKey == Key::DogTurnStarted ? 2 : 0.02);
      // Live, the deal and the dog take longer than this test waits, so the cards aren't in place yet.
      if (lastKey == Key::RoundSetup || lastKey == Key::DogTurnStarted) continue;
      const auto piles = GetPiles();
      std::set<int> cards;
      for (const auto& [name, ids] : piles) cards.insert(ids.begin(), ids.end());
      ASSERT_EQ(cards.size(), 78u) << nextStep;
      if (way == Way::Live) {
        live.push_back(piles);
      } else {
        ASSERT_EQ(piles, live.at(compared++)) << nextStep;
      }
    }
    EXPECT_EQ(GetPiles().size(), 2u) << "each card belongs to one of the sides";
    StopMatch();
  }
}

// The app works out who plays together and how many points they have: the service tells it only at the end of the
// round.
TEST_P(TarotRecordedMatchTest, KnowsWhoPlaysWithWhomAndTheirPoints) {
  Open(GetParam());
  while (!IsOver()) {
    ApplyNext(true);
    const auto* result = dynamic_cast<const RoundResultMessageValue*>(lastMessage.Value.get());
    if (!result) continue;
    const WatchedRound& round = Get<TarotClientModel>().Round;
    EXPECT_THAT(round.Attackers(), testing::UnorderedElementsAreArray(result->AttackerPlayerIndices));
    if (round.HaveAttackersHiddenCards()) {
      EXPECT_LT(round.PointsOfAttackers(), result->PointsInAttackerTricks);
    } else {
      EXPECT_EQ(round.PointsOfAttackers(), result->PointsInAttackerTricks);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(All, TarotRecordedMatchTest, testing::Values("three_1", "four_0", "five_1"));

TEST_F(TarotMatchTest, WhoeverComesBackToTheTricksHearsNoOldBids) {
  Open("four_0");
  ApplyUntil(Key::BiddingTurnContractSelected, true);
  EXPECT_TRUE(scene.Sees("Bubble"));
  ApplyUntil(Key::TrickTurnStarted, true);
  scene.Wait(0.3);
  EXPECT_FALSE(scene.Sees("Bubble"));
}

TEST_F(TarotMatchTest, LeavingDropsTheDeal) {
  Open("four_0");
  ApplyUntil(Key::RoundSetup);
  scene.Wait(2);
  EXPECT_TRUE(GetPiles().contains("Dog0"));
  scene.GetUi().Close(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens);
  scene.Wait(7);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens, {});
  scene.Wait(1);
  const auto piles = GetPiles();
  ASSERT_EQ(piles.size(), 1u);
  EXPECT_EQ(piles.begin()->first, "Deal0");
}

TEST_F(TarotMatchTest, ANewDealOvertakesTheOldOne) {
  Open("four_0");
  ApplyUntil(Key::RoundSetup);
  scene.Wait(3);
  ApplyUntil(Key::RoundSetup);
  scene.Wait(0.5);
  EXPECT_EQ(GetPiles().at("Deal0").size(), 78u);
  scene.Wait(7);
  EXPECT_EQ(GetPiles().at("PlayerHand0").size(), 18u);
}

}  // namespace
}  // namespace tarot
