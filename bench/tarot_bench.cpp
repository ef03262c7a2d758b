// How fast the Tarot engine is: whole rounds between players of the machine.
#include <benchmark/benchmark.h>

#include "rules/tarot/automatic_player.h"

namespace {

void Rounds(benchmark::State& state) {
  const tarot::SimTarotGame game(1, static_cast<int>(state.range(0)));
  rules::CoreGameRandom random(1);
  std::int64_t taken = 0;
  std::int64_t won = 0;
  for (auto _ : state) {
    tarot::SimTarotState match(game);
    while (!match.IsTerminal()) PlayStep(match, random);
    taken += match.Round().Contract().PlayerIndex >= 0;
    won += match.Round().Result().IsAttackerWinner;
  }
  state.counters["rounds"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
  state.counters["won by takers"] = static_cast<double>(won) / static_cast<double>(taken);
}
BENCHMARK(Rounds)->DenseRange(3, 5);

}  // namespace

BENCHMARK_MAIN();
