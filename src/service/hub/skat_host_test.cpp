#include "service/hub/skat_host.h"

#include <gtest/gtest.h>
#include <random>

#include "rules/skat/state.h"

namespace service {
namespace {

using skat::ActionTimeoutMessageValue;
using skat::SimSkatPhase;

// A table whose time passes as fast as the match can be played.
class SteppedTable final : public MatchTable {
 public:
  explicit SteppedTable(std::string ruleset, int seed) {
    definition = {.Ruleset = std::move(ruleset), .NumberOfRounds = 3, .NumberOfPlayers = 3, .RandomSeed = seed};
  }

  int SeatCount() const override { return 3; }
  const shared::CoreGameDefinition& Definition() const override { return definition; }
  const std::vector<std::string>& PlayerOrder() const override { return players; }
  bool IsPlayedByHuman(int seat) const override { return humans.contains(seat); }
  base::TimePoint Now() const override { return clock.UtcNow(); }
  Alarm After(base::Duration delay, std::function<void()> work) override {
    return alarms.After(delay, std::move(work));
  }
  void Publish(std::vector<rules::CoreGameStep> copies) override {
    for (int seat = 0; seat < 3; ++seat) PublishTo(seat, std::move(copies[static_cast<std::size_t>(seat)]));
  }
  void PublishTo(int seat, rules::CoreGameStep step) override {
    steps[static_cast<std::size_t>(seat)].push_back(std::move(step));
  }
  void MissMove(int) override { ++missedMoves; }
  void Finish(MatchResult result) override { places = std::move(result.Places); }

  void Pass(base::Duration time) {
    clock.Step(time);
    alarms.Ring();
  }
  // What the seat was told last of the turn.
  ActionTimeoutMessageValue TurnOf(int seat) const {
    const auto& step = steps[static_cast<std::size_t>(seat)].back();
    const auto message = skat::SkatGameServerMessageUtils::GetGameServerMessage(step.Messages.back());
    return dynamic_cast<const ActionTimeoutMessageValue&>(*message.Value);
  }
  int LastStep(int seat) const { return static_cast<int>(steps[static_cast<std::size_t>(seat)].size()) - 1; }

  std::set<int> humans;
  std::array<std::vector<rules::CoreGameStep>, 3> steps;
  std::vector<int> places;
  int missedMoves = 0;

 private:
  shared::CoreGameDefinition definition;
  std::vector<std::string> players{"anna", "agent-1", "agent-2"};
  base::SteppedClock clock;
  Alarms alarms{clock};
};

TEST(SkatHostTest, AgentsPlayWholeMatches) {
  for (const char* ruleset : {skat::SkatRuleSet::KneipenSkat, skat::SkatRuleSet::TurnierSkat}) {
    for (int seed = 0; seed < 5; ++seed) {
      SteppedTable table(ruleset, seed);
      SkatHost host(table);
      host.Start();
      for (int second = 0; second < 2000 && table.places.empty(); ++second) table.Pass(std::chrono::seconds{1});
      EXPECT_EQ(table.places.size(), 3u) << ruleset << seed;
      EXPECT_EQ(table.TurnOf(0).Phase, SimSkatPhase::GameOver);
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
      const auto legal = table.TurnOf(seat).LegalActionsClientPrediction;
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
