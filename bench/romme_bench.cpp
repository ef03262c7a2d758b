// What Romme works out while a player drags a card, and the search for the best melds of a hand.
#include <benchmark/benchmark.h>

#include "rules/romme/card_text.h"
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

}  // namespace

BENCHMARK_MAIN();
