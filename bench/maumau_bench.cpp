// Finds the frames of a whole match of Mau Mau that are late because of work on the main thread. Then times the rules:
// whole rounds between players who choose at random, and what the host of a match does for each step. Run it from the
// project's folder.
#include <benchmark/benchmark.h>

#include "maumau_player.h"
#include "measured_match.h"
#include "rules/maumau/automatic_player.h"
#include "rules/maumau/model_text.h"
#include "rules/maumau/rule_set.h"
#include "rules/maumau/seat_view.h"

namespace {

// Any legal action. Calling the last card can come up twice, since it stays legal.
rules::SimAction ChooseAtRandom(const maumau::SimMauMauState& state, rules::CoreGameRandom& random) {
  const auto actions = state.LegalActions();
  return actions[static_cast<std::size_t>(random.Next(static_cast<int>(actions.size())))];
}

void RandomRounds(benchmark::State& state, const char* ruleSet) {
  const maumau::SimMauMauGame game(1, 4, ruleSet);
  rules::CoreGameRandom random(1);
  int seed = 0;
  std::int64_t steps = 0;
  for (auto _ : state) {
    maumau::SimMauMauState match(game, ++seed);
    while (!match.IsTerminal()) {
      if (match.IsPlayerNode()) {
        match.ApplyAction(ChooseAtRandom(match, random));
      } else {
        PlayStep(match, random);
      }
    }
    steps += match.MoveNumber();
  }
  state.counters["rounds"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
  state.counters["steps a round"] = static_cast<double>(steps) / static_cast<double>(state.iterations());
}
BENCHMARK_CAPTURE(RandomRounds, German32, maumau::MauMauRuleSet::German32);
BENCHMARK_CAPTURE(RandomRounds, German52, maumau::MauMauRuleSet::German52);
BENCHMARK_CAPTURE(RandomRounds, CrazyEights, maumau::MauMauRuleSet::CrazyEights);

// Tells one seat of a step: renders what it sees, writes the change, and reads it as the client does.
void TellOneSeat(benchmark::State& state) {
  const maumau::SimMauMauGame game(1, 4, maumau::MauMauRuleSet::German52);
  rules::CoreGameRandom random(1);
  int seed = 0;
  auto match = std::make_unique<maumau::SimMauMauState>(game, seed);
  maumau::ModelText host, client;
  for (auto _ : state) {
    if (match->IsTerminal()) match = std::make_unique<maumau::SimMauMauState>(game, ++seed);
    PlayStep(*match, random);
    const auto change = host.Write(ViewOfSeat(*match, 0, {"ann", "bob", "cem", "dana"}, 15'000));
    benchmark::DoNotOptimize(client.Read(change));
  }
}
BENCHMARK(TellOneSeat);

}  // namespace

int main(int count, char** arguments) {
  bench::MeasureMatch<MauMauPlayer>(
      maumau::MauMauGame(),
      {"FixedEntry_4",
       "table_1",
       {{"Ruleset", maumau::MauMauRuleSet::German32}, {"NumberOfRounds", "3"}, {"NumberOfPlayers", "4"}}});
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
