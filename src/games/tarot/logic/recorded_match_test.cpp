#include "games/tarot/logic/test_match.h"

namespace tarot {
namespace {

using Key = TarotGameServerMessageKey;

class TarotRecordedMatchTest : public TarotMatchTest, public testing::WithParamInterface<const char*> {};

// Whether the player sees the match live or catches up with it, and whatever the last round has left on the table.
TEST_P(TarotRecordedMatchTest, LiveAndInstantDealsLeaveTheSamePiles) {
  std::vector<std::map<std::string, std::vector<int>>> live;
  for (const bool isInstant : {false, true}) {
    Open(GetParam());
    const auto seats = recorded.Match.PlayerOrder.size();
    std::size_t round = 0;
    while (!IsOver()) {
      ApplyNext(isInstant);
      scene.Wait(isInstant ? 0 : 0.1);
      if (lastKey != Key::RoundSetup) continue;
      if (!isInstant) scene.Wait(7);
      const auto piles = GetPiles();
      EXPECT_EQ(piles.size(), seats + 1);
      EXPECT_EQ(piles.at("Dog").size(), seats == 5 ? 3u : 6u);
      std::set<int> cards;
      for (const auto& [name, ids] : piles) cards.insert(ids.begin(), ids.end());
      EXPECT_EQ(cards.size(), 78u);
      if (!isInstant) {
        live.push_back(piles);
      } else {
        EXPECT_EQ(piles, live.at(round++));
      }
    }
    EXPECT_FALSE(live.empty());
    StopMatch();
  }
}

INSTANTIATE_TEST_SUITE_P(All, TarotRecordedMatchTest, testing::Values("three_1", "four_0", "five_1"));

TEST_F(TarotMatchTest, LeavingDropsTheDeal) {
  Open("four_0");
  ApplyUntil(Key::RoundSetup);
  scene.Wait(2);
  EXPECT_TRUE(GetPiles().contains("Dog"));
  scene.GetUi().Close(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens);
  scene.Wait(7);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens, {});
  scene.Wait(1);
  const auto piles = GetPiles();
  ASSERT_EQ(piles.size(), 1u);
  EXPECT_EQ(piles.begin()->first, "Deal");
}

TEST_F(TarotMatchTest, ANewDealOvertakesTheOldOne) {
  Open("four_0");
  ApplyUntil(Key::RoundSetup);
  scene.Wait(3);
  ApplyUntil(Key::RoundSetup);
  scene.Wait(0.5);
  EXPECT_EQ(GetPiles().at("Deal").size(), 78u);
  scene.Wait(7);
  EXPECT_EQ(GetPiles().at("PlayerHand, 0").size(), 18u);
}

}  // namespace
}  // namespace tarot
