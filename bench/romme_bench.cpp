// Times frames at a full table of Romme, compared with bare SDL draws of the same quads, and finds the late frames of a
// whole match. Then times what is worked out while a player drags a card, the search for the best melds of a hand, and
// whole rounds between machine players. Run it from the project's folder.
#include <benchmark/benchmark.h>
#include <cmath>

#include "measured_match.h"
#include "romme_player.h"
#include "rules/romme/automatic_player.h"
#include "rules/romme/best_melds.h"
#include "rules/romme/card_text.h"
#include "rules/romme/deal.h"
#include "rules/romme/melds.h"
#include "rules/romme/sorting.h"

namespace {

using namespace romme;

const shared::TicketData TableForThree{
    "FixedEntry_3", "table_1", {{"Ruleset", RommeRuleSet::Classic}, {"NumberOfRounds", "2"}, {"NumberOfPlayers", "3"}}};

// Eighty cards in melds that make room for one another, and a card that is dragged over them.
class FullTable {
 public:
  explicit FullTable(DrivenApp& drivenApp) : app(drivenApp) {
    app.Get<RommeClientModel>().SetClientState(ClientState::Meld);
    for (int meld = 0; meld < Melds; ++meld) LayMeld(meld);
    app.Wait(1);
    const engine::Node& card = piles.GetPileView(RommePileType::PlayerHand)->GetTopCard()->GetNode();
    pointer.Press(card.GetPosition());
  }
  ~FullTable() { pointer.Cancel(); }

  void Frame(int number) {
    constexpr int Flight = 15;
    if (number % Flight == 0) {
      const bool isAway = number / Flight % 2 == 0;
      const RommePileView& first = *piles.GetPileView(RommePileType::Meld, isAway ? 0 : Melds - 1);
      piles.MoveCardToPile(first.GetTopCard()->GetId(), {RommePileType::Meld, isAway ? Melds - 1 : 0});
    }
    const float way = static_cast<float>(number) * 0.05f;
    pointer.Move({400 * std::cos(way), 200 * std::sin(way)});
    app.clock.Step(std::chrono::milliseconds{16});
    app.app->GetLoop().RunFrame();
  }

 private:
  static constexpr int Melds = 16;
  static constexpr int CardsInMeld = 5;

  void LayMeld(int meld) {
    RommeCards cards;
    for (int id = 0; static_cast<int>(cards.size()) < CardsInMeld; ++id) {
      const RommePileView* pile = piles.GetPileForCard(id);
      if (pile->GetType() == RommePileType::Meld || pile == piles.GetPileView(RommePileType::PlayerHand)) continue;
      cards.push_back(
          {id, static_cast<RommeRank>(3 + static_cast<int>(cards.size())), static_cast<RommeSuit>(meld % 4)});
    }
    app.Get<foundation::IMessageBus>().Publish(RommeCoreGameBusMessages::MeldCreated{{}, meld, cards});
  }

  DrivenApp& app;
  RommePilesManager& piles = app.Get<RommePilesManager>();
  engine::Pointer& pointer = app.app->GetLoop().GetPointer();
};

void MeasureFullTable() {
  DrivenApp app{RommeGame()};
  app.Start();
  if (!app.EnterLobby()) return;
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(TableForThree);
  if (!app.RunUntil([&] { return app.Get<RommeClientModel>().ActivePlayerIndex >= 0; })) return;
  app.Screen().SetDrawsEveryFrame(true);
  FullTable table{app};
  for (int frame = 0; frame < 120; ++frame) table.Frame(frame);
  bench::MeasureFrames("A full table", app.Screen().GetRenderer(), app.Screen().GetSize(), 240,
                       [&](int frame) { table.Frame(frame); });
}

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

int main(int count, char** arguments) {
  MeasureFullTable();
  bench::MeasureMatch<RommePlayer>(RommeGame(), TableForThree);
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
