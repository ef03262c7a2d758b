// Finds the frames of a match of Tarot that are late because of work on the main thread, and times whole rounds between
// machine players. Run it from the project's folder.
#include <benchmark/benchmark.h>

#include "driven_player.h"
#include "games/tarot/tarot_game.h"
#include "measured_match.h"
#include "rules/tarot/automatic_player.h"

namespace {

// Makes the highest bid, and calls the first king.
class TarotPlayer final : public DrivenPlayer {
 public:
  using DrivenPlayer::DrivenPlayer;

  void Act() {
    if (!IsTimeToLook()) return;
    ClickIfSeen("ContractButton5");
    ClickIfSeen("CallKingButton1");
  }
};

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

int main(int count, char** arguments) {
  bench::MeasureMatch<TarotPlayer>(
      tarot::TarotGame(),
      {"FixedEntry_5",
       "table_1",
       {{"Ruleset", tarot::TarotRuleSet::Classic}, {"NumberOfRounds", "1"}, {"NumberOfPlayers", "5"}}},
      "LobbyButton");
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
