#include "base/task.h"

#include <gtest/gtest.h>
#include <string>

namespace base {
namespace {

class Worker : public Owner {
 public:
  Task<int> Add(Task<int> left, int right) { co_return co_await left + right; }
  Task<std::string> Fail(std::string text) {
    co_await NextFrame();
    throw Error(text);
  }
  Task<> Note(Task<int> awaited) {
    const Guard guard{*this};
    try {
      result = co_await awaited;
    } catch (const Cancelled&) {
      cancelled = true;
    }
  }
  Routine Count(double pause) {
    const Guard guard{*this};
    for (;;) {
      ++steps;
      if (steps == stopAt) running.Stop();
      co_await Seconds(pause);
    }
  }
  Task<int> SumReady(int count) {
    int sum = 0;
    for (int index = 0; index < count; ++index) sum += co_await Task<int>::FromResult(1);
    co_return sum;
  }

  struct Guard {
    Worker& worker;
    ~Guard() { ++worker.unwound; }
  };

  Routine running;
  int stopAt = -1;
  int steps = 0;
  int result = 0;
  int unwound = 0;
  bool cancelled = false;
};

class TaskTest : public testing::Test {
 protected:
  TaskTest() { loop.RunFrame(); }
  void Step(double seconds) {
    clock.Step(FromSeconds(seconds));
    loop.RunFrame();
  }
  SteppedClock clock;
  MainLoop loop{clock};
};

TEST_F(TaskTest, GoesOnWithResultsAndErrors) {
  Worker worker;
  TaskSource<int> source;
  const Task<int> sum = worker.Add(source.GetTask(), 2);
  EXPECT_FALSE(sum.IsDone());
  source.SetResult(40);
  EXPECT_EQ(sum.Result(), 42);

  const Task<std::string> failing = worker.Fail("broken");
  loop.RunFrame();
  EXPECT_THROW(failing.Result(), Error);
}

TEST_F(TaskTest, FinishedAwaitsNeedNoStack) {
  Worker worker;
  EXPECT_EQ(worker.SumReady(1'000'000).Result(), 1'000'000);
}

TEST_F(TaskTest, WorkOutlivesTheOneWhoWaits) {
  TaskSource<int> source;
  Worker worker;
  const Task<int> sum = worker.Add(source.GetTask(), 1);
  {
    Worker listener;
    listener.Note(sum).Forget();
  }
  source.SetResult(1);
  EXPECT_EQ(sum.Result(), 2);
}

TEST_F(TaskTest, DeadWorkCancelsItsWaitersInTheNextFrame) {
  TaskSource<int> source;
  Worker listener;
  {
    Worker worker;
    listener.Note(worker.Add(source.GetTask(), 1)).Forget();
  }
  EXPECT_FALSE(listener.cancelled);
  loop.RunFrame();
  EXPECT_TRUE(listener.cancelled);
  EXPECT_EQ(listener.unwound, 1);
}

TEST_F(TaskTest, RoutinesStepWithTheClockAndUnwindWhenStopped) {
  Worker worker;
  worker.running = worker.Count(0.5);
  EXPECT_EQ(worker.steps, 1);
  Step(0.4);
  EXPECT_EQ(worker.steps, 1);
  Step(0.2);
  EXPECT_EQ(worker.steps, 2);
  worker.running.Stop();
  EXPECT_EQ(worker.unwound, 1);
  Step(1);
  EXPECT_EQ(worker.steps, 2);
}

TEST_F(TaskTest, ARoutineMayStopItself) {
  Worker worker;
  worker.stopAt = 2;
  worker.running = worker.Count(0);
  Step(0.1);
  Step(0.1);
  EXPECT_EQ(worker.steps, 2);
  EXPECT_EQ(worker.unwound, 1);
  EXPECT_TRUE(worker.running.IsDone());
}

TEST_F(TaskTest, DelayedCallsComeInOrderAndNeverInsideTheCall) {
  Worker owner;
  std::string order;
  CallAfter(owner, 0.2, [&] { order += 'c'; }).Forget();
  CallAfter(owner, 0, [&] {
    order += 'a';
    CallAfter(owner, 0, [&] { order += 'd'; }).Forget();
  }).Forget();
  CallAfter(owner, 0, [&] { order += 'b'; }).Forget();
  EXPECT_EQ(order, "");
  Step(0.3);
  EXPECT_EQ(order, "abc");
  Step(0);
  EXPECT_EQ(order, "abcd");
}

TEST_F(TaskTest, FirstOfManyLeavesTheOthersAlone) {
  Worker worker;
  TaskSource<> slow;
  TaskSource<> quick;
  const Task<std::size_t> first = WhenAny(worker, {slow.GetTask(), quick.GetTask()});
  const Task<> all = WhenAll(worker, {slow.GetTask(), quick.GetTask()});
  quick.SetResult();
  EXPECT_EQ(first.Result(), 1u);
  EXPECT_FALSE(all.IsDone());
  slow.SetResult();
  EXPECT_TRUE(all.IsDone());
}

TEST_F(TaskTest, BackgroundWorkReportsOnTheMainThread) {
  const Task<int> task = RunInBackground([] { return 7; });
  while (!loop.HasPostedWork()) std::this_thread::yield();
  EXPECT_FALSE(task.IsDone());
  loop.RunFrame();
  EXPECT_EQ(task.Result(), 7);
}

}  // namespace
}  // namespace base
