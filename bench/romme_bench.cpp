// What Romme works out while a player drags a card, the search for the best melds of a hand, and whole rounds between
// players of the machine.
#include <benchmark/benchmark.h>

#include "rules/romme/automatic_player.h"
#include "rules/romme/best_melds.h"
#include "rules/romme/card_text.h"
#include "rules/romme/deal.h"
#include "rules/romme/melds.h"
#include "rules/romme/sorting.h"

namespace {

using namespace romme;

RommeCards Hand() {
  return ParseCards("5H 6H 7H 8H JO 9S 9D 9C 2C 3C JO KD QD AD");
}

void HandMelds(benchmark::State& state) {
  const RommeCards hand = Hand();
  for (auto _ : state) benchmark::DoNotOptimize(RommeSharedCoreGameUtils::GetHandMelds(hand));
}
BENCHMARK(HandMelds)->Unit(benchmark::kMicrosecond);

void BestSort(benchmark::State& state) {
  const RommeCards hand = Hand();
  state.counters["melds to choose from"] = static_cast<double>(RommeSharedSortUtils::GetPossibleMelds(hand).size());
  for (auto _ : state)
    benchmark::DoNotOptimize(RommeSharedSortUtils::GetBestSort(hand, static_cast<int>(state.range(0))));
}
BENCHMARK(BestSort)->DenseRange(1, 4)->Unit(benchmark::kMicrosecond);

void BestMelds(benchmark::State& state) {
  const RommeCards hand = Hand();
  for (auto _ : state) benchmark::DoNotOptimize(FindBestMelds(hand));
}
BENCHMARK(BestMelds)->Unit(benchmark::kMicrosecond);

void Rounds(benchmark::State& state, const char* ruleSet) {
  rules::CoreGameRandom random(1);
  const auto seats = static_cast<int>(state.range(0));
  std::int64_t moves = 0;
  for (auto _ : state) {
    Round round(DealCards(seats, random), 0, RoundOptions::Of(ruleSet));
    for (; !round.IsOver(); ++moves) {
      if (round.MustShuffle()) round.Shuffle(random);
      if (!round.Apply(ChooseMove(round))) return state.SkipWithError("a move against the rules");
    }
  }
  state.counters["rounds"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
  state.counters["moves a round"] = static_cast<double>(moves) / static_cast<double>(state.iterations());
}
BENCHMARK_CAPTURE(Rounds, Casual, RommeRuleSet::Casual)->DenseRange(2, 3);
BENCHMARK_CAPTURE(Rounds, Classic, RommeRuleSet::Classic)->DenseRange(2, 3);

}  // namespace

BENCHMARK_MAIN();
