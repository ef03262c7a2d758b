#include "service/hub/skat_host.h"

#include <gtest/gtest.h>
#include <random>

#include "rules/skat/state.h"
#include "service/hub/stepped_table.h"

namespace service {
namespace {

using skat::ActionTimeoutMessageValue;
using skat::SimSkatPhase;

// What the seat was told last of the turn.
ActionTimeoutMessageValue TurnOf(const SteppedTable& table, int seat) {
  const auto& step = table.steps[static_cast<std::size_t>(seat)].back();
  const auto message = skat::SkatGameServerMessageUtils::GetGameServerMessage(step.Messages.back());
  return dynamic_cast<const ActionTimeoutMessageValue&>(*message.Value);
}

TEST(SkatHostTest, AgentsPlayWholeMatches) {
  for (const char* ruleset : {skat::SkatRuleSet::KneipenSkat, skat::SkatRuleSet::TurnierSkat}) {
    for (int seed = 0; seed < 5; ++seed) {
      SteppedTable table(ruleset, seed);
      SkatHost host(table);
      host.Start();
      for (int second = 0; second < 2000 && table.places.empty(); ++second) table.Pass(std::chrono::seconds{1});
      EXPECT_EQ(table.places.size(), 3u) << ruleset << seed;
      EXPECT_EQ(TurnOf(table, 0).Phase, SimSkatPhase::GameOver);
      EXPECT_EQ(table.missedMoves, 0);
    }
  }
}

TEST(SkatHostTest, ASleepingPlayerHoldsNobodyUpForEver) {
  SteppedTable table(skat::SkatRuleSet::KneipenSkat, 1);
  table.humans = {0};
  SkatHost host(table);
  host.Start();
  for (int second = 0; second < 4000 && table.places.empty(); ++second) table.Pass(std::chrono::seconds{1});
  EXPECT_EQ(table.places.size(), 3u);
  EXPECT_GT(table.missedMoves, 10);
}

// Whatever a player sends, he gets an answer, the others are not disturbed, and the match comes to its end.
TEST(SkatHostTest, NonsenseIsRefused) {
  std::mt19937 random{7};
  const auto pick = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
  for (int seed = 0; seed < 5; ++seed) {
    SteppedTable table(skat::SkatRuleSet::KneipenSkat, seed);
    table.humans = {0, 1, 2};
    SkatHost host(table);
    host.OnMove(0, -1, {{66, 0, 0, 0}});
    host.Start();
    for (int turn = 0; turn < 20000 && table.places.empty(); ++turn) {
      table.Pass(std::chrono::milliseconds{200});
      const int seat = pick(3);
      const auto legal = TurnOf(table, seat).LegalActionsClientPrediction;
      const auto others = table.steps[static_cast<std::size_t>((seat + 1) % 3)].size();
      const int last = table.LastStep(seat);
      const int nonsense = pick(80) - 5;
      if (!legal.contains(std::to_string(nonsense))) {
        host.OnMove(seat, last, {rules::EncodeAction({nonsense}), {1, 2}});
        EXPECT_EQ(table.steps[static_cast<std::size_t>((seat + 1) % 3)].size(), others);
      }
      if (legal.empty()) continue;
      const int action = std::stoi(std::next(legal.begin(), pick(static_cast<int>(legal.size())))->first);
      // Decided before the turn began.
      host.OnMove(seat, last - 50, {rules::EncodeAction({action})});
      host.OnMove(seat, table.LastStep(seat), {rules::EncodeAction({action}), rules::EncodeAction({pick(67)})});
    }
    EXPECT_EQ(table.places.size(), 3u) << seed;
  }
}

}  // namespace
}  // namespace service
