#include "games/romme/logic/test_match.h"

namespace romme {
namespace {

using Key = RommeGameServerMessageKey;

class RommeRecordedMatchTest : public RommeMatchTest, public testing::WithParamInterface<const char*> {
 protected:
  // All cards that the table shows, pile by pile.
  std::string ToText() {
    std::string text;
    for (const PileSnapshot& pile : Piles().GetPileSnapshots()) {
      if (pile.Cards.empty()) continue;
      text += ToString(pile.Pile) + ":";
      std::vector<int> ids;
      for (const RommeCardVo& card : pile.Cards) ids.push_back(card.Id);
      // Players arrange their hands as they like.
      if (pile.Pile.Type == RommePileType::PlayerHand) std::sort(ids.begin(), ids.end());
      for (const int id : ids) text += " " + std::to_string(id);
      text += "\n";
    }
    return text;
  }
  std::size_t Count() {
    std::size_t count = 0;
    for (const PileSnapshot& pile : Piles().GetPileSnapshots()) count += pile.Cards.size();
    return count;
  }
};

// Whether the player sees the match live or catches up with it: after each step all cards lie where the service has
// them.
TEST_P(RommeRecordedMatchTest, LiveAndInstantStepsLeaveTheTableOfTheService) {
  std::vector<std::string> live;
  for (const bool isInstant : {false, true}) {
    Open(GetParam());
    while (!IsOver()) {
      const std::size_t index = nextStep;
      ApplyNext(isInstant);
      scene.Wait(isInstant ? 0 : 0.3);
      if (LastKey() == Key::RoundSetup && !isInstant) scene.Wait(5);
      // The cards are dealt after this.
      if (LastKey() == Key::GameSetup) continue;
      ASSERT_EQ(Count(), 110u) << "step " << index << " " << LastKey();
      ASSERT_EQ(Piles().GetCustomHashCode(), player->PilesHashCode())
          << "step " << index << " " << LastKey() << (isInstant ? " at once\n" : "\n") << ToText();
      if (!isInstant) {
        live.push_back(ToText());
      } else {
        ASSERT_FALSE(live.empty());
        ASSERT_EQ(ToText(), live.front()) << "step " << index << " " << LastKey();
        live.erase(live.begin());
      }
    }
    StopMatch();
  }
}

INSTANTIATE_TEST_SUITE_P(All, RommeRecordedMatchTest,
                         testing::Values("casual_0", "casual_1", "classic_0", "classic_1", "classic_2", "agents_0",
                                         "reshuffled_0"));

}  // namespace
}  // namespace romme
