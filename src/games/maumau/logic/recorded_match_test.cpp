#include "games/maumau/logic/test_match.h"
#include "rules/maumau/helper.h"

namespace maumau {
namespace {

class MauMauRecordedMatchTest : public MauMauMatchTest, public testing::WithParamInterface<const char*> {};

// Whether the player sees the match live or catches up with it: all cards lie in the same places, as the service has
// them, and the signs on the table are the same.
TEST_P(MauMauRecordedMatchTest, InstantAndAnimatedStepsLeaveTheSameTable) {
  std::vector<std::string> live;
  for (const bool isOld : {false, true}) {
    if (isOld) {
      StopMatch();
      StartMatch();
    }
    Read(GetParam());
    while (nextStep < recorded.Steps.size()) {
      const std::size_t index = nextStep;
      ApplyNext(isOld ? 4 : 0);
      // Longer than a deal takes.
      for (int frame = 0; !isOld && frame < 12; ++frame) scene.stage.Step(0.4);
      const std::string now = table->ToText();
      if (!isOld) live.push_back(now);
      ASSERT_EQ(now, live[index]) << "step " << index;
      if (Data().Phase != SimMauMauPhase::Play) continue;
      ASSERT_EQ(table->Count(), 52u) << "step " << index << "\n" << now;
      const MauMauCoreGameRoundInfo& round = Data().CurrentRound();
      std::vector<int> hand = table->places[SimMauMauHelper::PlayerIndexToLocation(Data().LocalPlayerIndex)];
      std::sort(hand.begin(), hand.end());
      ASSERT_EQ(hand, round.CardsOnHand) << "step " << index;
      ASSERT_EQ(table->hands, round.NumCardsOnPlayerHands) << "step " << index;
      ASSERT_EQ(table->isReverse, round.IsReverseTurnDirection) << "step " << index;
    }
    EXPECT_EQ(Data().Phase, SimMauMauPhase::GameOver);
  }
}

INSTANTIATE_TEST_SUITE_P(All, MauMauRecordedMatchTest,
                         testing::Values("german32_0", "german32_2", "german52_1", "crazyeights_0", "reshuffled_0"));

}  // namespace
}  // namespace maumau
