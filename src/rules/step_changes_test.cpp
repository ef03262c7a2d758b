#include "rules/step_changes.h"

#include <gtest/gtest.h>

#include "base/error.h"
#include "rules/messages.h"

namespace rules {
namespace {

CoreGameStep StepOf(int player, const std::vector<int>& actions, std::size_t changes) {
  CoreGameStep step;
  step.PlayerIndex = player;
  for (const int action : actions) step.Messages.push_back(EncodeAction({action}));
  step.ClientDataModelPatches.resize(changes, {1});
  for (auto* times : {&step.LastAppliedTimeStamps, &step.TimeoutTimeStamps, &step.NextTimeStamps})
    times->resize(changes, base::NoTime);
  return step;
}

TEST(StepChangesTest, MovesAtOnceShareOneChange) {
  const auto one = ReadChanges(StepOf(SimPlayer::Simultaneous.Value, {7, -2, 9}, 1));
  ASSERT_EQ(one.size(), 1u);
  EXPECT_EQ(one[0].Moves, (std::vector<std::pair<SimPlayer, SimAction>>{{{0}, {7}}, {{2}, {9}}}));
  const auto two = ReadChanges(StepOf(1, {7, 8}, 2));
  ASSERT_EQ(two.size(), 2u);
  EXPECT_EQ(two[1].Moves[0], (std::pair{SimPlayer{1}, SimAction{8}}));
}

TEST(StepChangesTest, RefusesListsThatDoNotBelongTogether) {
  EXPECT_THROW(ReadChanges(StepOf(1, {7, 8}, 1)), base::Error);
  EXPECT_THROW(ReadChanges(StepOf(SimPlayer::Simultaneous.Value, {7, 8}, 2)), base::Error);
  CoreGameStep late = StepOf(1, {7}, 1);
  late.NextTimeStamps.clear();
  EXPECT_THROW(ReadChanges(late), base::Error);
  CoreGameStep shortAction = StepOf(1, {7}, 1);
  shortAction.Messages[0].pop_back();
  EXPECT_THROW(ReadChanges(shortAction), base::Error);
  CoreGameStep hashes = StepOf(1, {7, 8}, 2);
  hashes.ClientDataModelHashes = {{1}};
  EXPECT_THROW(ReadChanges(hashes), base::Error);
}

}  // namespace
}  // namespace rules
