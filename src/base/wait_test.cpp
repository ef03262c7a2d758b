#include "base/wait.h"

#include <gtest/gtest.h>

namespace base {
namespace {

class WaitingTest : public testing::Test, public Owner {
 protected:
  WaitingTest() { loop.RunFrame(); }
  void Step(int milliseconds) {
    clock.Step(std::chrono::milliseconds{milliseconds});
    loop.RunFrame();
  }
  SteppedClock clock;
  MainLoop loop{clock};
};

TEST_F(WaitingTest, WaitsForAConditionUpToALimit) {
  int asked = 0;
  bool open = false;
  const auto isOpen = [&] {
    ++asked;
    return open;
  };
  EXPECT_TRUE(WaitWhile(*this, isOpen).IsDone());
  const auto patient = WaitUntil(*this, isOpen);
  const auto hurried = WaitUntil(*this, isOpen, 25, 100);
  for (int step = 0; step < 3; ++step) Step(30);
  EXPECT_FALSE(hurried.IsDone());
  Step(30);
  EXPECT_THROW(hurried.Result(), TimeoutError);
  open = true;
  Step(30);
  EXPECT_TRUE(patient.IsDone());
  const int before = asked;
  Step(30);
  EXPECT_EQ(asked, before);
}

TEST_F(WaitingTest, AFailingConditionEndsTheWaitAtOnce) {
  const auto failing = WaitUntil(*this, []() -> bool { throw Error("no"); });
  EXPECT_THROW(failing.Result(), TimeoutError);
}

TEST_F(WaitingTest, CallsEverybodyBackWhateverFails) {
  TaskSource<> work;
  std::string calls;
  const auto note = [&](char caller) { return [&calls, caller] { calls += caller; }; };
  CallAfter(*this, work.GetTask(), [] { throw Error("The first is broken"); }).Forget();
  CallAfter(*this, work.GetTask(), note('b')).Forget();
  CallAfter(*this, work.GetTask(), note('c')).Forget();
  EXPECT_EQ(calls, "");
  work.SetError(std::make_exception_ptr(Error("The work fails")));
  EXPECT_EQ(calls, "bc");
  CallAfter(*this, work.GetTask(), note('d')).Forget();
  EXPECT_EQ(calls, "bcd") << "at once, since the work is done";
}

TEST_F(WaitingTest, WaitsForTheNextTimeAnEventIsRaised) {
  Event<> clicked;
  clicked.Raise();
  const auto click = WaitNextInvokeAsync(*this, clicked);
  EXPECT_FALSE(click.IsDone());
  clicked.Raise();
  EXPECT_TRUE(click.IsDone());
  EXPECT_TRUE(clicked.IsEmpty());
}

}  // namespace
}  // namespace base
