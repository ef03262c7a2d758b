#include "rules/simulation.h"

#include <gtest/gtest.h>

#include "base/error.h"

namespace rules {
namespace {

// Both seats name a number at once, then seat 0 names one alone; the sums are the result.
class SumState final : public SimState {
 public:
  using SimState::LegalActions;
  using SimState::SimState;
  SimPlayer CurrentPlayer() const override {
    return IsTerminal() ? SimPlayer::Terminal : sums.empty() ? SimPlayer::Simultaneous : SimPlayer::Default;
  }
  bool IsTerminal() const override { return done; }
  std::string ActionToString(SimPlayer, SimAction action) const override { return action.ToString(); }
  std::vector<SimAction> LegalActions() const override { return {{7}}; }
  std::vector<SimAction> LegalSimultaneousActions(SimPlayer player) const override { return {{player.Value}}; }
  std::vector<double> Returns() const override { return sums; }

 private:
  void DoApplyAction(SimAction action) override {
    sums[0] += action.Value;
    done = true;
  }
  void DoApplyActions(std::span<const SimAction> actions) override {
    for (const SimAction action : actions) sums.push_back(action.Value);
  }
  std::vector<double> sums;
  bool done = false;
};

class SumGame final : public SimGame {
 public:
  SumGame() : SimGame({.ShortName = "sum"}) {}
  std::int32_t NumDistinctActions() const override { return 8; }
  std::unique_ptr<SimState> NewInitialState() const override { return std::make_unique<SumState>(*this); }
  std::int32_t NumPlayers() const override { return 2; }
  double MinUtility() const override { return 0; }
  double MaxUtility() const override { return 9; }
  double UtilitySum() const override { return 9; }
  std::vector<std::int32_t> ObservationTensorShape() const override { return {3, 4, 5}; }
};

TEST(SimulationTest, EverySeatSeesItsOwnActions) {
  const SumGame game;
  const auto state = game.NewInitialState();
  EXPECT_EQ(state->LegalActions(SimPlayer{1}), std::vector{SimAction{1}});
  EXPECT_FALSE(state->IsActionLegalForCurrentPlayer({1}) && state->IsPlayerNode());
  state->ApplyActions(std::vector<SimAction>{{3}, {4}});
  EXPECT_TRUE(state->LegalActions(SimPlayer{1}).empty());
  EXPECT_TRUE(state->IsActionLegalForCurrentPlayer({7}));
  EXPECT_EQ(state->Rewards(), (std::vector<double>{0, 0}));
  EXPECT_EQ(state->ObservationTensor({0}).size(), 60u);
  EXPECT_THROW(state->InformationStateTensor({0}), base::Error);
}

TEST(SimulationTest, ACloneKeepsWhatWasPlayedThoughTheCallersListChanges) {
  const SumGame game;
  const auto state = game.NewInitialState();
  std::vector<SimAction> actions{{3}, {4}};
  state->ApplyActions(actions);
  actions = {{0}, {0}};
  state->ApplyAction({2});
  const auto clone = game.NewInitialState();
  state->Clone(*clone);
  EXPECT_EQ(clone->MoveNumber(), 2);
  EXPECT_EQ(clone->Rewards(), (std::vector<double>{5, 4}));
  EXPECT_EQ(clone->PlayerReturn({1}), 4);
  EXPECT_THROW(clone->PlayerReturn(SimPlayer::Simultaneous), base::Error);
}

}  // namespace
}  // namespace rules
