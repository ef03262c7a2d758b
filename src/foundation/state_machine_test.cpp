#include "foundation/state_machine.h"

#include <gtest/gtest.h>
#include <string>

namespace foundation {
namespace {

enum class Light { Red, Green, Off };
enum class Push { Go, Stop, Cut, Jump };

class StateMachineTest : public testing::Test, public base::Owner {
 protected:
  std::function<void()> Note(std::string what) {
    return [this, what] { log += what + " "; };
  }
  void Fill() {
    fsm.AddState(Light::Red)
        .OnEntryAction(Note("red"))
        .OnExitAction(Note("-red"))
        .AddTransition(Light::Green, Push::Go);
    fsm.AddState(Light::Green)
        .OnEntryAction(Note("green"))
        .AddTransition(Light::Red, Push::Stop, Note("stopping"))
        .AddTransition(Light::Red, Push::Cut);
    fsm.AddState(Light::Off).OnEntryAction(Note("off")).OnExitAction(Note("-off"));
    fsm.AnyState().AddTransition(Light::Off, Push::Cut, Note("cutting"));
  }
  FSM<Light, Push> fsm;
  std::string log;
};

TEST_F(StateMachineTest, RunsExitTransitionAndEntryInOrderAndPrefersTheTransitionsOfAnyState) {
  Fill();
  fsm.Finalize(Light::Red);
  fsm.ExecuteTrigger(Push::Go);
  fsm.ExecuteTrigger(Push::Stop);
  fsm.ExecuteTrigger(Push::Go);
  fsm.ExecuteTrigger(Push::Cut);
  fsm.ExecuteTrigger(Push::Cut);
  EXPECT_EQ(log, "red -red green stopping red -red green cutting off -off cutting off ");
}

TEST_F(StateMachineTest, ATriggerFromAnEntryIsJudgedByTheNewState) {
  fsm.AddState(Light::Red).AddTransition(Light::Green, Push::Go);
  fsm.AddState(Light::Green)
      .OnEntryAction([this] { fsm.ExecuteTrigger(Push::Stop); })
      .AddTransition(Light::Off, Push::Stop);
  fsm.AddState(Light::Off);
  fsm.Finalize(Light::Red);
  fsm.ExecuteTrigger(Push::Go);
  EXPECT_EQ(fsm.CurrentState(), Light::Off);
}

TEST_F(StateMachineTest, ReportsATriggerThatNobodyTakes) {
  Fill();
  fsm.Finalize(Light::Red);
  fsm.OnStateTransitionNotPossible.Subscribe(*this, [this](Light state, Push trigger) {
    log += std::to_string(static_cast<int>(state)) + std::to_string(static_cast<int>(trigger));
  });
  fsm.ExecuteTrigger(Push::Stop);
  EXPECT_EQ(log, "red 01");
}

std::string ErrorOf(const std::function<void()>& call) {
  try {
    call();
  } catch (const base::Error& error) {
    return error.what();
  }
  return "none";
}

TEST_F(StateMachineTest, KeepsItsTwoPhasesApart) {
  EXPECT_EQ(ErrorOf([&] { fsm.ExecuteTrigger(Push::Go); }), "State machine is not finalized.");
  EXPECT_EQ(ErrorOf([&] { fsm.Finalize(Light::Red); }), "InitialState is not registered");
  Fill();
  EXPECT_NE(ErrorOf([&] { fsm.AddState(Light::Red); }), "none");
  fsm.Finalize(Light::Red);
  EXPECT_EQ(ErrorOf([&] { fsm.AddState(Light::Off); }), "State machine was already finalized.");
  EXPECT_EQ(ErrorOf([&] { fsm.AnyState(); }), "State machine was already finalized.");
  EXPECT_EQ(ErrorOf([&] { fsm.Finalize(Light::Red); }), "State machine was already finalized.");
  fsm.Dispose();
  EXPECT_EQ(ErrorOf([&] { fsm.ExecuteTrigger(Push::Go); }), "State machine is not finalized.");
}

TEST_F(StateMachineTest, AnErrorLeavesTheStateThatWasReached) {
  fsm.AddState(Light::Red).AddTransition(Light::Green, Push::Go).AddTransition(Light::Off, Push::Jump);
  fsm.AddState(Light::Green).OnEntryAction([] { throw base::Error("broken lamp"); });
  fsm.Finalize(Light::Red);
  EXPECT_EQ(ErrorOf([&] { fsm.ExecuteTrigger(Push::Jump); }), "The target state is not registered");
  EXPECT_EQ(fsm.CurrentState(), Light::Red);
  EXPECT_EQ(ErrorOf([&] { fsm.ExecuteTrigger(Push::Go); }), "broken lamp");
  EXPECT_EQ(fsm.CurrentState(), Light::Green);
}

}  // namespace
}  // namespace foundation
