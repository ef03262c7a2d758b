#include <gtest/gtest.h>
#include <random>
#include <string>
#include <thread>

#include "base/main_loop.h"
#include "statechart/fsm_domain.h"

namespace statechart {
namespace {

class TestRunner final : public IFsmCoroutineRunner {
 public:
  base::Routine StartCoroutine(const std::function<base::Routine()>& routine) override { return routine(); }
};

class Lines final : public IFsmLogger {
 public:
  void Log(const std::string& line) override { text += line + "\n"; }
  void LogWarning(const std::string& line) override { text += line + "\n"; }
  void LogError(const std::string& line) override { text += line + "\n"; }
  std::string text;
};

class ChartTest : public testing::Test, public base::Owner {
 protected:
  using Build = std::function<void(IFsmEditor&)>;

  std::shared_ptr<IFsm> Make(const Build& build) {
    auto chart = domain.CreateFsm([&](const FsmCreateArgs& args) { build(args.Editor); }, &runner);
    chart->FinishEvent.Subscribe(*this, [this](const FsmEndArgs&) { notes += "finished "; });
    chart->StopEvent.Subscribe(*this, [this](const FsmEndArgs&) { notes += "stopped "; });
    chart->TerminateEvent.Subscribe(*this, [this](const FsmTerminateArgs& args) {
      notes += "terminated:" + base::NameOf(args.Reason) + " ";
      residual = args.ResidualEvents.size();
    });
    return chart;
  }
  std::shared_ptr<IFsm> Run(const Build& build) {
    auto chart = Make(build);
    running.push_back(chart);
    chart->Start();
    return chart;
  }
  // A state that notes its entry and exit.
  IFsmStateEditor& Noted(IFsmEditor& editor, const std::string& name) {
    return editor.State(name).Entry([this, name] { notes += "+" + name + " "; }).Exit([this, name] {
      notes += "-" + name + " ";
    });
  }
  std::function<void()> Note(std::string text) {
    return [this, text = std::move(text)] { notes += text + " "; };
  }
  std::string TakeNotes() { return std::exchange(notes, {}); }
  std::string ErrorOf(const Build& build) {
    try {
      Make(build);
    } catch (const FsmError& error) {
      return error.what();
    }
    return {};
  }

  base::Task<> Wait(int frames) {
    for (int frame = 0; frame < frames; ++frame) co_await base::NextFrame();
  }
  base::Routine Step(int frames) {
    for (int frame = 0; frame < frames; ++frame) co_await base::NextFrame();
    notes += "stepped ";
  }
  base::Task<> Fail() {
    co_await base::NextFrame();
    throw base::Error("broken");
  }

  base::SteppedClock clock;
  base::MainLoop loop{clock};
  TestRunner runner;
  FsmDomain domain;
  std::string notes;
  std::size_t residual = 0;
  // Last, so that charts which end with the test still find its notes.
  std::vector<std::shared_ptr<IFsm>> running;
};

// Its telemetry appears in the test's output.
TEST_F(ChartTest, BootsThroughForksChoicesAndDeferredEvents) {
  IFsmEvent& loggedIn = domain.CreateEvent("loggedInEvent");
  IFsmEvent& pause = domain.CreateEvent("pauseEvent");
  bool isNewPlayer = true;
  const auto chart = Make([&](IFsmEditor& editor) {
    auto& boot = Noted(editor, "boot");
    auto& main = Noted(editor, "main");
    editor.Initial().Transition().Target(boot);
    boot.Event(pause).Defer();
    boot.Transition().Effect(Note("booted")).Target(main);
    main.Event(pause).Effect(Note("paused"));

    auto& inside = boot.Nest();
    auto& fork = inside.Fork("start");
    auto& join = inside.Join("ready");
    inside.Initial().Transition().Target(fork);
    auto& login = Noted(inside, "login");
    auto& assets = Noted(inside, "assets");
    auto& shop = Noted(inside, "shop");
    for (auto* branch : {&login, &assets, &shop}) fork.Transition().Target(*branch);
    assets.Transition().Target(join);
    shop.Do([this] { return Step(1); }).Transition().Target(join);
    login.Event(loggedIn).Effect([this](const FsmArgs& args) { notes += args.Data<std::string>() + " "; }).Target(join);

    auto& loading = assets.Nest();
    auto& kinds = loading.Fork("kinds");
    auto& loaded = loading.Join("loaded");
    loading.Initial().Transition().Target(kinds);
    loaded.Transition().Target(loading.Final());
    for (const int frames : {1, 2}) {
      auto& kind = Noted(loading, frames == 1 ? "texts" : "cards");
      kinds.Transition().Target(kind);
      kind.Do([this, frames] { return Wait(frames); }).Transition().Target(loaded);
    }

    auto& check = inside.Choice("isNew");
    auto& welcome = Noted(inside, "welcome");
    join.Transition().Target(check);
    check.Transition().Target(inside.Final());
    check.Transition().Condition([&] { return isNewPlayer; }).Target(welcome);
    welcome.Transition().Target(inside.Final());
  });
  chart->GetTelemetry().SetLogLevel(3);
  chart->GetTelemetry().SetLogCategory("Boot");
  chart->Start();
  EXPECT_EQ(TakeNotes(), "+boot +login +assets +shop +texts +cards ");
  pause.Trigger();
  loop.RunFrame();
  loggedIn.Trigger("anna");
  EXPECT_EQ(TakeNotes(), "stepped ");
  loop.RunFrame();
  EXPECT_EQ(TakeNotes(), "-texts -cards -assets -shop -login anna +welcome -welcome -boot booted +main paused ");
}

TEST_F(ChartTest, LeavesInnermostFirstAndEntersOutermostFirst) {
  IFsmEvent& jump = domain.CreateEvent("jump");
  IFsmEvent& self = domain.CreateEvent("self");
  IFsmEvent& inward = domain.CreateEvent("inward");
  Run([&](IFsmEditor& editor) {
    auto& left = Noted(editor, "L");
    auto& right = Noted(editor, "R");
    editor.Initial().Transition().Target(left);
    auto& deepLeft = Noted(left.Nest(), "l");
    left.Nest().Initial().Transition().Target(deepLeft);
    auto& deepest = Noted(deepLeft.Nest(), "ll");
    deepLeft.Nest().Initial().Transition().Target(deepest);

    auto& other = Noted(right.Nest(), "other");
    right.Nest().Initial().Transition().Target(other);
    auto& deepRight = Noted(right.Nest(), "r");
    auto& start = Noted(deepRight.Nest(), "rr");
    deepRight.Nest().Initial().Transition().Target(start);
    deepest.Event(jump).Effect(Note("jumps")).Target(deepRight);
    right.Event(self).Target(right);
    right.Event(inward).Target(start);
  });
  EXPECT_EQ(TakeNotes(), "+L +l +ll ");
  jump.Trigger();
  EXPECT_EQ(TakeNotes(), "-ll -l -L jumps +R +r +rr ");
  self.Trigger();
  EXPECT_EQ(TakeNotes(), "-rr -r -R +R +other ");
  inward.Trigger();
  EXPECT_EQ(TakeNotes(), "-other +r +rr ");
}

TEST_F(ChartTest, EventsFromCallbacksWaitForTheCompletionsOfTheCurrentOne) {
  IFsmEvent& go = domain.CreateEvent("go");
  IFsmEvent& next = domain.CreateEvent("next");
  Run([&](IFsmEditor& editor) {
    auto& first = editor.State("first");
    auto& second = Noted(editor, "second");
    auto& third = Noted(editor, "third");
    auto& last = Noted(editor, "last");
    editor.Initial().Transition().Target(first);
    first.Event(go).Target(second);
    second.Entry([&] { next.Trigger(); }).Transition().Target(third);
    third.Event(next).Target(last);
    second.Event(next).Target(first);
  });
  go.Trigger();
  EXPECT_EQ(TakeNotes(), "+second -second +third -third +last ");
}

TEST_F(ChartTest, TheInnerStateWinsAndBothForkedBranchesReact) {
  IFsmEvent& event = domain.CreateEvent("event");
  bool innerMay = true;
  Run([&](IFsmEditor& editor) {
    auto& outer = editor.State("outer");
    auto& fork = outer.Nest().Fork();
    editor.Initial().Transition().Target(outer);
    outer.Nest().Initial().Transition().Target(fork);
    for (const char* name : {"a", "b"}) {
      auto& branch = outer.Nest().State(name);
      fork.Transition().Target(branch);
      branch.Event(event).Condition([&] { return innerMay; }).Effect(Note(name));
    }
    outer.Event(event).Effect(Note("outer"));
  });
  event.Trigger();
  EXPECT_EQ(TakeNotes(), "b a ");
  innerMay = false;
  event.Trigger();
  EXPECT_EQ(TakeNotes(), "outer ");
}

TEST_F(ChartTest, LeavingFromOneBranchLeavesTheOthersToo) {
  IFsmEvent& escape = domain.CreateEvent("escape");
  IFsmEvent& poke = domain.CreateEvent("poke");
  Run([&](IFsmEditor& editor) {
    auto& outer = Noted(editor, "outer");
    auto& safe = Noted(editor, "safe");
    auto& fork = outer.Nest().Fork();
    editor.Initial().Transition().Target(outer);
    outer.Nest().Initial().Transition().Target(fork);
    auto& a = Noted(outer.Nest(), "a");
    auto& b = Noted(outer.Nest(), "b");
    fork.Transition().Target(a);
    fork.Transition().Target(b);
    a.Event(escape).Target(safe);
    b.Event(poke).Effect(Note("orphan"));
  });
  TakeNotes();
  escape.Trigger();
  EXPECT_EQ(TakeNotes(), "-b -a -outer +safe ");
  poke.Trigger();
  EXPECT_EQ(TakeNotes(), "");
}

// Work that ends inside the call that starts it, next to a composite state that needs a further pass to go on.
TEST_F(ChartTest, WorkThatEndsAtOnceDoesNotEndTheChart) {
  IFsmEvent& go = domain.CreateEvent("go");
  const auto chart = Run([&](IFsmEditor& editor) {
    auto& idle = editor.State("idle");
    auto& both = editor.Fork();
    auto& quick = Noted(editor, "quick");
    auto& composite = Noted(editor, "composite");
    auto& join = editor.Join();
    editor.Initial().Transition().Target(idle);
    idle.Event(go).Target(both);
    both.Transition().Target(quick);
    both.Transition().Target(composite);
    quick.Do([](const std::shared_ptr<IFsmDoActivity>& activity) { activity->Complete(); }).Transition().Target(join);
    auto& choice = composite.Nest().Choice("choice");
    composite.Nest().Initial().Transition().Target(choice);
    choice.Transition().Condition([] { return true; }).Target(composite.Nest().Final());
    choice.Transition().Target(composite.Nest().State());
    composite.Transition().Target(join);
    join.Transition().Target(Noted(editor, "after"));
  });
  go.Trigger();
  EXPECT_EQ(TakeNotes(), "+quick +composite -quick -composite +after ");
  EXPECT_TRUE(chart->IsStarted());
}

TEST_F(ChartTest, AStateIsDoneWhenAllItsWorkIs) {
  std::shared_ptr<IFsmDoActivity> first, second;
  IFsmEvent& leave = domain.CreateEvent("leave");
  IFsmEvent& bound = domain.CreateEvent("bound");
  std::shared_ptr<IFsmEvent> late;
  const auto build = [&](IFsmEditor& editor) {
    auto& busy = editor.State("busy");
    auto& done = Noted(editor, "done");
    editor.Initial().Transition().Target(busy);
    busy.Do([&](const std::shared_ptr<IFsmDoActivity>& activity) {
      first = activity;
      late = activity->Bind(bound);
    });
    busy.Do([&](const FsmDoArgs& args) { second = args.Activity; });
    busy.Transition().Target(done);
    busy.Event(leave).Target(Noted(editor, "left"));
    busy.Event(bound).Effect(Note("bound"));
    done.Event(bound).Effect(Note("late"));
  };
  const auto chart = Run(build);
  late->Trigger();
  first->Complete();
  first->Complete();
  EXPECT_EQ(TakeNotes(), "bound ");
  second->Complete();
  late->Trigger();
  second->Bind(bound)->Trigger();
  EXPECT_EQ(TakeNotes(), "+done ");

  const auto other = Run(build);
  leave.Trigger();
  TakeNotes();
  first->Complete();
  second->Complete();
  EXPECT_EQ(TakeNotes(), "");
}

// An effect of one region ends the work of another, and what that leads to raises the next event.
TEST_F(ChartTest, EventsThatFollowFromForeignWorkAreNotLeftLying) {
  IFsmEvent& go = domain.CreateEvent("go");
  IFsmEvent& next = domain.CreateEvent("next");
  std::shared_ptr<IFsmDoActivity> work;
  Run([&](IFsmEditor& editor) {
    auto& fork = editor.Fork();
    editor.Initial().Transition().Target(fork);
    auto& waiting = editor.State("waiting");
    auto& busy = editor.State("busy");
    auto& done = Noted(editor, "done");
    fork.Transition().Target(waiting);
    fork.Transition().Target(busy);
    waiting.Event(go).Effect([&] { work->Complete(); }).Target(editor.State("left"));
    busy.Do([&](const std::shared_ptr<IFsmDoActivity>& activity) { work = activity; }).Transition().Target(done);
    done.Entry([&] { next.Trigger(); }).Event(next).Target(Noted(editor, "last"));
  });
  go.Trigger();
  EXPECT_EQ(TakeNotes(), "+done -done +last ");
}

TEST_F(ChartTest, WorkThatEndsTooLateDoesNotEndTheNextRun) {
  IFsmEvent& again = domain.CreateEvent("again");
  std::vector<std::shared_ptr<IFsmDoActivity>> works;
  Run([&](IFsmEditor& editor) {
    auto& fork = editor.Fork();
    editor.Initial().Transition().Target(fork);
    auto& busy = Noted(editor, "busy");
    auto& other = editor.State("other");
    fork.Transition().Target(busy);
    fork.Transition().Target(other);
    busy.Do([&](const std::shared_ptr<IFsmDoActivity>& activity) { works.push_back(activity); });
    busy.Transition().Target(Noted(editor, "done"));
    // The work ends while the event that restarts it is being processed.
    busy.Event(again)
        .Condition([&] {
          works.front()->Complete();
          return true;
        })
        .Target(busy);
  });
  TakeNotes();
  again.Trigger();
  EXPECT_EQ(TakeNotes(), "-busy +busy ");
  works.back()->Complete();
  EXPECT_EQ(TakeNotes(), "-busy +done ");
}

TEST_F(ChartTest, AJoinMayLeadOutOfItsState) {
  IFsmEvent& poke = domain.CreateEvent("poke");
  Run([&](IFsmEditor& editor) {
    auto& boot = Noted(editor, "boot");
    editor.Initial().Transition().Target(boot);
    auto& inside = boot.Nest();
    auto& fork = inside.Fork();
    auto& join = inside.Join();
    inside.Initial().Transition().Target(fork);
    for (const char* name : {"a", "b"}) {
      auto& branch = Noted(inside, name);
      fork.Transition().Target(branch);
      branch.Transition().Target(join);
    }
    join.Transition().Target(Noted(editor, "main"));
    boot.Event(poke).Effect(Note("orphan"));
  });
  poke.Trigger();
  EXPECT_EQ(TakeNotes(), "+boot +a +b -a -b -boot +main ");
}

TEST_F(ChartTest, AJoinMayLeadToAFork) {
  Run([&](IFsmEditor& editor) {
    auto& fork = editor.Fork("first");
    auto& join = editor.Join();
    auto& next = editor.Fork("second");
    editor.Initial().Transition().Target(fork);
    for (const char* name : {"a", "b"}) {
      auto& branch = Noted(editor, name);
      fork.Transition().Target(branch);
      branch.Transition().Target(join);
    }
    join.Transition().Target(next);
    for (const char* name : {"c", "d"}) next.Transition().Target(Noted(editor, name));
  });
  EXPECT_EQ(TakeNotes(), "+a +b -a -b +c +d ");
}

TEST_F(ChartTest, OnlyThoseWhoWaitAtAJoinCountThere) {
  IFsmEvent& turn = domain.CreateEvent("turn");
  IFsmEvent& arrive = domain.CreateEvent("arrive");
  IFsmEvent& last = domain.CreateEvent("last");
  Run([&](IFsmEditor& editor) {
    auto& fork = editor.Fork();
    auto& first = editor.Join("first");
    auto& second = editor.Join("second");
    editor.Initial().Transition().Target(fork);
    auto& a = Noted(editor, "a");
    auto& b = Noted(editor, "b");
    auto& c = Noted(editor, "c");
    for (auto* branch : {&a, &b, &c}) fork.Transition().Target(*branch);
    a.Transition().Target(first);
    a.Event(turn).Target(second);
    b.Event(arrive).Target(first);
    c.Event(last).Target(second);
    first.Transition().Target(Noted(editor, "wrong"));
    second.Transition().Target(Noted(editor, "right"));
  });
  TakeNotes();
  turn.Trigger();
  arrive.Trigger();
  EXPECT_EQ(TakeNotes(), "");
  last.Trigger();
  EXPECT_EQ(TakeNotes(), "-a -c +right ");
}

TEST_F(ChartTest, MayBeStartedAnewFromItsOwnCallbacks) {
  IFsmEvent& again = domain.CreateEvent("again");
  std::shared_ptr<IFsm> chart;
  chart = Make([&](IFsmEditor& editor) {
    auto& first = Noted(editor, "first");
    auto& second = Noted(editor, "second");
    editor.Initial().Transition().Target(first);
    second.Transition().Target(Noted(editor, "third"));
    first.Event(again)
        .Effect([&] {
          chart->Stop();
          chart->Start();
        })
        .Target(second);
  });
  chart->Start();
  again.Trigger();
  EXPECT_EQ(TakeNotes(), "+first -first stopped +second +first ");
}

TEST_F(ChartTest, WhoHearsOfTheEndMayReplaceTheChart) {
  IFsmEvent& end = domain.CreateEvent("end");
  std::shared_ptr<IFsm> chart;
  const auto build = [&](const FsmCreateArgs& args) {
    auto& state = args.Editor.State();
    args.Editor.Initial().Transition().Target(state);
    state.Event(end).Target(args.Editor.Final());
  };
  chart = domain.CreateFsm(build);
  chart->FinishEvent.Subscribe(*this, [&](const FsmEndArgs&) {
    chart = domain.CreateFsm(build);
    chart->Start();
  });
  chart->Start();
  end.Trigger();
  EXPECT_TRUE(chart->IsStarted());
}

TEST_F(ChartTest, AnEffectMayReplaceItsOwnChart) {
  IFsmEvent& replace = domain.CreateEvent();
  std::shared_ptr<IFsm> chart;
  const std::function<void(const FsmCreateArgs&)> build = [&](const FsmCreateArgs& args) {
    auto& state = args.Editor.State();
    args.Editor.Initial().Transition().Target(state);
    state.Event(replace).Effect([&] {
      chart.reset();
      chart = domain.CreateFsm(build);
    });
  };
  chart = domain.CreateFsm(build);
  chart->Start();
  replace.Trigger();
  EXPECT_FALSE(chart->IsStarted());
}

TEST_F(ChartTest, WhoHearsOfTheStopMayReplaceTheChart) {
  std::shared_ptr<IFsm> chart;
  const auto build = [&](const FsmCreateArgs& args) {
    auto& state = args.Editor.State();
    args.Editor.Initial().Transition().Target(state);
  };
  chart = domain.CreateFsm(build);
  const auto replace = [&](const auto&) {
    chart.reset();
    chart = domain.CreateFsm(build);
  };
  chart->StopEvent.Subscribe(*this, replace);
  chart->Start();
  chart->Stop();
  EXPECT_FALSE(chart->IsStarted());

  chart = domain.CreateFsm([&](const FsmCreateArgs& args) {
    auto& state = args.Editor.State();
    args.Editor.Initial().Transition().Target(state);
    state.Do([this] { return Fail(); });
  });
  chart->TerminateEvent.Subscribe(*this, replace);
  chart->Start();
  loop.RunFrame();
  EXPECT_FALSE(chart->IsStarted());
}

TEST_F(ChartTest, WorkOfAStateThatWasStoppedAtOnceNeverStarts) {
  std::shared_ptr<IFsm> chart;
  chart = Make([&](IFsmEditor& editor) {
    auto& state = editor.State("state");
    editor.Initial().Transition().Target(state);
    state.Entry([&] { chart->Stop(); }).Do([this](const std::shared_ptr<IFsmDoActivity>&) { notes += "started "; });
  });
  chart->Start();
  EXPECT_EQ(TakeNotes(), "stopped ");
  EXPECT_FALSE(chart->IsStarted());
}

TEST_F(ChartTest, LeavingStopsRoutinesAndFailuresEndTheChartOnce) {
  IFsmEvent& leave = domain.CreateEvent("leave");
  const auto chart = Run([&](IFsmEditor& editor) {
    auto& busy = editor.State("busy");
    auto& failing = editor.State("failing");
    editor.Initial().Transition().Target(busy);
    busy.Do([this] { return Step(3); }).Event(leave).Target(failing);
    failing.Do([this] { return Fail(); });
    failing.Event(domain.CreateEvent("never")).Defer();
  });
  loop.RunFrame();
  leave.Trigger();
  loop.RunFrame();
  loop.RunFrame();
  EXPECT_EQ(TakeNotes(), "terminated:AsyncDoActivity ");
  EXPECT_FALSE(chart->IsStarted());
}

TEST_F(ChartTest, EndsAreToldWithWhatWasLeft) {
  IFsmEvent& kept = domain.CreateEvent("kept");
  IFsmEvent& bad = domain.CreateEvent("bad");
  const auto chart = Run([&](IFsmEditor& editor) {
    auto& state = editor.State("state");
    editor.Initial().Transition().Target(state);
    state.Event(kept).Defer();
    state.Event(bad).Effect([&] {
      kept.Trigger();
      throw base::Error("bad");
    });
  });
  kept.Trigger();
  kept.Trigger();
  EXPECT_THROW(bad.Trigger(), base::Error);
  EXPECT_EQ(TakeNotes(), "terminated:EventTrigger ");
  EXPECT_EQ(residual, 3u);
  chart->Start();
  EXPECT_EQ(chart->Stop().size(), 3u);
  EXPECT_EQ(TakeNotes(), "stopped ");

  Run([&](IFsmEditor& editor) {
    auto& choice = editor.Choice("stuck");
    editor.Initial().Transition().Target(choice);
    for (int branch = 0; branch < 2; ++branch)
      choice.Transition().Condition([] { return false; }).Target(editor.State());
  });
  EXPECT_EQ(TakeNotes(), "terminated:TerminateVertex ");
  Run([&](IFsmEditor& editor) { editor.Initial().Transition().Target(editor.Final()); });
  EXPECT_EQ(TakeNotes(), "finished ");
}

// One region reaches the end of the chart; the same event then leads the other into a state that goes on inside.
TEST_F(ChartTest, AFinishedChartHasNotFailed) {
  IFsmEvent& end = domain.CreateEvent("end");
  Run([&](IFsmEditor& editor) {
    auto& fork = editor.Fork();
    editor.Initial().Transition().Target(fork);
    auto& other = editor.State("other");
    auto& last = editor.State("last");
    for (auto* branch : {&other, &last}) fork.Transition().Target(*branch);
    last.Event(end).Target(editor.Final());
    auto& outer = editor.State("outer");
    outer.Nest().Initial().Transition().Target(Noted(outer.Nest(), "inner"));
    other.Event(end).Target(outer);
  });
  end.Trigger();
  EXPECT_EQ(TakeNotes(), "+inner finished ");
}

TEST_F(ChartTest, EventsComeFromAnyThread) {
  IFsmEvent& count = domain.CreateEvent("count");
  int counted = 0;
  const auto chart = Run([&](IFsmEditor& editor) {
    auto& state = editor.State("state");
    editor.Initial().Transition().Target(state);
    state.Event(count).Effect([&] { ++counted; });
  });
  std::vector<std::thread> threads;
  for (int thread = 0; thread < 4; ++thread) {
    threads.emplace_back([&] {
      for (int turn = 0; turn < 500; ++turn) count.Trigger();
    });
  }
  for (auto& thread : threads) thread.join();
  EXPECT_EQ(counted, 2000);
}

TEST_F(ChartTest, WorkThatEndsOnAnotherThreadIsTakenUpByTheMainThread) {
  std::shared_ptr<IFsmDoActivity> work;
  Run([&](IFsmEditor& editor) {
    auto& busy = editor.State("busy");
    editor.Initial().Transition().Target(busy);
    busy.Do([&](const std::shared_ptr<IFsmDoActivity>& activity) { work = activity; });
    busy.Transition().Target(Noted(editor, "done"));
  });
  std::thread([&] { work->Complete(); }).join();
  EXPECT_EQ(TakeNotes(), "") << "it may be leaving the state";
  loop.RunFrame();
  EXPECT_EQ(TakeNotes(), "+done ");
}

TEST_F(ChartTest, AStoppedRoutineHasNotFailed) {
  base::Routine routine;
  const auto chart = Run([&](IFsmEditor& editor) {
    auto& busy = editor.State("busy");
    editor.Initial().Transition().Target(busy);
    busy.Do([&] { return routine = Step(100); });
  });
  loop.RunFrame();
  routine.Stop();
  loop.RunFrame();
  EXPECT_EQ(TakeNotes(), "");
  EXPECT_TRUE(chart->IsStarted());
}

// Plain transitions take a short cut unless the chart is logged. Every second chart has work, which its callbacks end.
TEST_F(ChartTest, LoggingChangesNothing) {
  std::vector<IFsmEvent*> events;
  for (int event = 0; event < 3; ++event) events.push_back(&domain.CreateEvent());
  std::shared_ptr<IFsmDoActivity> work;
  const auto endWork = [&] {
    if (work) std::exchange(work, nullptr)->Complete();
    return false;
  };
  for (unsigned seed = 0; seed < 300; ++seed) {
    std::vector<std::string> ways;
    for (const int level : {-1, 0, 5}) {
      std::mt19937 random{seed};
      const auto pick = [&](std::size_t count) { return random() % count; };
      const auto chart = Make([&](IFsmEditor& editor) {
        std::vector<IFsmStateEditor*> states;
        for (const char* name : {"a", "b", "c", "d", "e"}) {
          states.push_back(&Noted(editor, name));
          states.back()->Entry([this](const FsmArgs& args) { notes += args.Event ? "by event " : ""; });
        }
        auto& fork = editor.Fork();
        editor.Initial().Transition().Target(fork);
        for (const std::size_t branch : {0, 1, 2}) fork.Transition().Target(*states[branch]);
        const bool hasWork = seed % 2 == 1;
        for (int transition = 0; transition < (hasWork ? 2 : 6); ++transition)
          states[pick(5)]->Event(*events[pick(3)]).Target(*states[pick(5)]);
        if (!hasWork) return;
        states[2]->Do([&](const std::shared_ptr<IFsmDoActivity>& activity) { work = activity; });
        states[2]->Transition().Target(*states[pick(5)]);
        states[0]->Event(*events[pick(3)]).Effect(endWork).Target(*states[pick(5)]);
        states[1]->Event(*events[pick(3)]).Condition(endWork).Target(*states[pick(5)]);
      });
      chart->GetTelemetry().AddLogger(std::make_shared<Lines>());
      chart->GetTelemetry().SetLogLevel(level);
      chart->Start();
      for (int step = 0; step < 12; ++step) events[pick(3)]->Trigger();
      chart->Stop();
      ways.push_back(TakeNotes());
    }
    ASSERT_EQ(ways[0], ways[1]) << seed;
    ASSERT_EQ(ways[0], ways[2]) << seed;
  }
}

TEST_F(ChartTest, SubChartsAreFilledLaterAndCheckedWhenEntered) {
  IFsmEvent& enter = domain.CreateEvent("enter");
  std::optional<FsmCreateArgs> open;
  Run([&](IFsmEditor& editor) {
    auto& idle = editor.State("idle");
    auto& sub = Noted(editor, "sub");
    editor.Initial().Transition().Target(idle);
    idle.Event(enter).Target(sub);
    open.emplace(sub.SubFsm());
  });
  open->Editor.Initial().Transition().Target(Noted(open->Editor, "inner"));
  enter.Trigger();
  EXPECT_EQ(TakeNotes(), "+sub +inner ");
  EXPECT_THROW(open->Editor.State(), FsmError);
}

TEST_F(ChartTest, MistakesInTheChartAreNamed) {
  IFsmEvent& event = domain.CreateEvent("event");
  const std::pair<const char*, Build> cases[] = {
      {"Error, can't have more then 1 completion ([ a ]-->[ a ])",
       [](IFsmEditor& editor) {
         auto& a = editor.State("a");
         a.Transition().Target(a);
         a.Transition().Target(a);
       }},
      {"Error, must have effect ([ a ]-->[  ])", [&](IFsmEditor& editor) { editor.State("a").Event(event); }},
      {"Error, deferred even can't have target ([ a ]-->[ a ])",
       [&](IFsmEditor& editor) {
         auto& a = editor.State("a");
         a.Event(event).Target(a).Defer();
       }},
      {"Error, invalid number of transitions (c)",
       [](IFsmEditor& editor) { editor.Choice("c").Transition().Target(editor.State()); }},
      {"Error, invalid number of incoming transitions (j)",
       [](IFsmEditor& editor) { editor.Join("j").Transition().Target(editor.State()); }},
      {"Duplicated initial vertex",
       [](IFsmEditor& editor) {
         editor.Initial();
         editor.Initial();
       }},
      {"Error, must have target ([ boot/Vertex_1 ]-->[  ])",
       [](IFsmEditor& editor) { editor.State("boot").Nest().State().Transition(); }}};
  for (const auto& [message, build] : cases) EXPECT_EQ(ErrorOf(build), message);
}

TEST_F(ChartTest, TelemetryWritesUpToItsLevel) {
  IFsmEvent& go = domain.CreateEvent("go");
  const auto lines = std::make_shared<Lines>();
  const auto chart = Make([&](IFsmEditor& editor) {
    auto& a = editor.State("a");
    auto& b = editor.State("b");
    editor.Initial("start").Transition().Target(a);
    a.Event(go).Target(b);
  });
  chart->GetTelemetry().AddLogger(lines);
  chart->Start();
  EXPECT_EQ(lines->text, "");
  chart->GetTelemetry().SetLogLevel(2);
  chart->GetTelemetry().SetLogCategory("Test");
  go.Trigger(5);
  go.Trigger(std::vector{1, 2});
  EXPECT_EQ(lines->text,
            "[ Test ] [ TRIGGER ]  'go(integer:5)'\n[ Test ] [ TRANSITION ] [ a ]----:go(integer:5)--->[ b ]\n"
            "[ Test ] [ TRIGGER ]  'go([1,2])'\n[ Test ] [ WARNING ] - TRIGGER 'go([1,2])' REJECTED\n");
}

TEST(FsmDomainTest, UniqueNamesShareOneEvent) {
  FsmDomain domain;
  IFsmEvent& event = domain.CreateEvent(domain.CreateGuid("userInputEvent"), "first");
  EXPECT_EQ(&domain.CreateEvent(domain.CreateGuid("userInputEvent"), "second"), &event);
  EXPECT_NE(&domain.CreateEvent(domain.CreateGuid("userInputEvent", &domain)), &event);
  EXPECT_EQ(event.ToString(), "first");
  domain.CreateGuid("userInputEvent").Dispose();
  EXPECT_NE(&domain.CreateEvent(domain.CreateGuid("userInputEvent")), &event);
  EXPECT_THROW(event.Trigger(), FsmError);
  EXPECT_THROW(event.Trigger(5), FsmError);
}

}  // namespace
}  // namespace statechart
