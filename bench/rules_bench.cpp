// Measures how fast the rules of Skat are, whether a long match slows them down, and what reading a message costs
// compared with the bare libraries.
#include <benchmark/benchmark.h>
#include <boost/json/parse.hpp>
#include <brotli/decode.h>
#include <chrono>

#include "rules/core_game.h"
#include "rules/skat/automatic_player.h"
#include "rules/skat/helper.h"
#include "rules/skat/seat_view.h"

namespace {

using Clock = std::chrono::steady_clock;

constexpr int Rounds = 36;

// Any legal move, except those that would end a round before its last card.
rules::SimAction ChooseAnything(const skat::SimSkatState& state, rules::SimPlayer player,
                                rules::CoreGameRandom& random) {
  auto legal = state.LegalActions(player);
  if (state.CurrentPhase() == skat::SimSkatPhase::Play)
    std::erase_if(legal, [](rules::SimAction action) { return !skat::SimSkatHelper::IsCardAction(action.Value); });
  return legal[static_cast<std::size_t>(random.Next(static_cast<int>(legal.size())))];
}

void PlayAnything(skat::SimSkatState& state, rules::CoreGameRandom& random) {
  if (state.IsPlayerNode()) return state.ApplyAction(ChooseAnything(state, state.CurrentPlayer(), random));
  // Only deals and goes on: no machine player thinks here.
  if (!state.IsSimultaneousNode()) return skat::PlayStep(state, random);
  std::vector<rules::SimAction> actions(skat::NumPlayers, rules::SimAction::NotParticipatedAction);
  for (const int seat : state.GetCurrentRound().SimultaneousPlayerIndices)
    skat::At(actions, {seat}) = ChooseAnything(state, {seat}, random);
  state.ApplyActions(actions);
}

void RandomRounds(benchmark::State& run) {
  const skat::SimSkatGame game{Rounds, skat::NumPlayers, skat::SkatRuleSet::KneipenSkat};
  rules::CoreGameRandom random{1};
  for (auto _ : run) {
    skat::SimSkatState state{game};
    while (!state.IsTerminal()) PlayAnything(state, random);
  }
  run.SetItemsProcessed(run.iterations() * Rounds);
}
BENCHMARK(RandomRounds)->Unit(benchmark::kMillisecond);

// Finds and applies the moves of one round, whose index is the argument. An item is one move.
void MoveInRound(benchmark::State& run) {
  const skat::SimSkatGame game{Rounds, skat::NumPlayers, skat::SkatRuleSet::KneipenSkat};
  rules::CoreGameRandom random{1};
  std::int64_t moves = 0;
  for (auto _ : run) {
    skat::SimSkatState state{game};
    while (state.CurrentRoundIndex() < run.range(0)) PlayAnything(state, random);
    const auto start = Clock::now();
    for (; state.CurrentRoundIndex() == run.range(0) && !state.IsTerminal(); ++moves) PlayAnything(state, random);
    run.SetIterationTime(std::chrono::duration<double>(Clock::now() - start).count());
  }
  run.SetItemsProcessed(moves);
}
BENCHMARK(MoveInRound)->Arg(0)->Arg(Rounds - 2)->UseManualTime()->Unit(benchmark::kMicrosecond);

// Reads all messages of a step, as the app does. `ratio` is the time it takes relative to the bare libraries; it should
// stay below 1.5.
void DecodeStep(benchmark::State& run) {
  const skat::SimSkatGame game{Rounds, skat::NumPlayers, skat::SkatRuleSet::KneipenSkat};
  skat::SimSkatState state{game};
  rules::CoreGameRandom random{1};
  while (state.GetCurrentRound().NumCardsPlayed < 10) {
    state.SetLastPhase();
    skat::PlayStep(state, random);
  }
  rules::ByteLists messages;
  for (const auto& message : skat::MessagesForSeat(state, state.CurrentPlayer().Value, {"anna", "ben", "carla"}, {}))
    messages.push_back(skat::SkatGameServerMessageUtils::GetSerializedMessage(message));

  std::vector<std::uint8_t> buffer(1 << 20);
  Clock::duration own{};
  Clock::duration bare{};
  for (auto _ : run) {
    const auto start = Clock::now();
    for (const auto& bytes : messages)
      benchmark::DoNotOptimize(skat::SkatGameServerMessageUtils::GetGameServerMessage(bytes));
    const auto middle = Clock::now();
    for (const auto& bytes : messages) {
      std::size_t size = buffer.size();
      BrotliDecoderDecompress(bytes.size(), bytes.data(), &size, buffer.data());
      benchmark::DoNotOptimize(boost::json::parse({reinterpret_cast<const char*>(buffer.data()), size}));
    }
    own += middle - start;
    bare += Clock::now() - middle;
    run.SetIterationTime(std::chrono::duration<double>(middle - start).count());
  }
  run.counters["ratio"] = static_cast<double>(own.count()) / static_cast<double>(bare.count());
}
BENCHMARK(DecodeStep)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
