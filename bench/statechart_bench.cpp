// Times an event in a chart with five levels of states, one guard and one effect, compared with the same chart in
// Boost.Statechart.
#include <benchmark/benchmark.h>
#include <boost/mpl/list.hpp>
#include <boost/statechart/custom_reaction.hpp>
#include <boost/statechart/event.hpp>
#include <boost/statechart/simple_state.hpp>
#include <boost/statechart/state_machine.hpp>
#include <boost/statechart/transition.hpp>

#include "statechart/fsm_domain.h"

namespace {

int effects = 0;
bool mayGo = true;

void OwnChart(benchmark::State& state) {
  statechart::FsmDomain domain;
  statechart::IFsmEvent& go = domain.CreateEvent("go");
  const auto chart = domain.CreateFsm([&](const statechart::FsmCreateArgs& args) {
    statechart::IFsmEditor* editor = &args.Editor;
    for (const char* name : {"level1", "level2", "level3", "level4"}) {
      auto& level = editor->State(name);
      editor->Initial().Transition().Target(level);
      editor = &level.Nest();
    }
    auto& left = editor->State("left");
    auto& right = editor->State("right");
    editor->Initial().Transition().Target(left);
    left.Event(go).Condition([] { return mayGo; }).Effect([] { ++effects; }).Target(right);
    right.Event(go).Condition([] { return mayGo; }).Effect([] { ++effects; }).Target(left);
  });
  chart->Start();
  for (auto _ : state) go.Trigger();
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(OwnChart);

namespace sc = boost::statechart;

struct Go : sc::event<Go> {};
struct Level1;
struct Level2;
struct Level3;
struct Level4;
struct Left;
struct Right;
struct Machine : sc::state_machine<Machine, Level1> {};
struct Level1 : sc::simple_state<Level1, Machine, Level2> {};
struct Level2 : sc::simple_state<Level2, Level1, Level3> {};
struct Level3 : sc::simple_state<Level3, Level2, Level4> {};
struct Level4 : sc::simple_state<Level4, Level3, Left> {
  void Count(const Go&) { ++effects; }
};
struct Left : sc::simple_state<Left, Level4> {
  using reactions = sc::custom_reaction<Go>;
  sc::result react(const Go&) { return mayGo ? transit<Right>(&Level4::Count, Go{}) : discard_event(); }
};
struct Right : sc::simple_state<Right, Level4> {
  using reactions = sc::custom_reaction<Go>;
  sc::result react(const Go&) { return mayGo ? transit<Left>(&Level4::Count, Go{}) : discard_event(); }
};

void BoostStatechart(benchmark::State& state) {
  Machine machine;
  machine.initiate();
  for (auto _ : state) machine.process_event(Go{});
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BoostStatechart);

}  // namespace

BENCHMARK_MAIN();
