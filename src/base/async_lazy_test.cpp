#include "base/async_lazy.h"

#include <gtest/gtest.h>
#include <memory>
#include <string>

namespace base {
namespace {

class AsyncLazyTest : public testing::Test, public Owner {
 protected:
  Task<int> Drop(std::unique_ptr<AsyncLazy<int>>& dropped) {
    const int value = co_await dropped->GetValueAsync();
    dropped.reset();
    co_return value;
  }
  Task<int> Later() {
    co_await NextFrame();
    co_return 4;
  }
  Task<int> Twice(AbcAsyncLazy<int>& awaited) {
    const int first = co_await awaited;
    co_return first + co_await awaited;
  }
  SteppedClock clock;
  MainLoop loop{clock};
  int runs = 0;
  std::stop_token token;
  TaskSource<std::string> work;
  AsyncLazy<std::string> lazy{[this](std::stop_token cancellation) {
    ++runs;
    token = cancellation;
    return work.GetTask();
  }};
};

TEST_F(AsyncLazyTest, MakesTheValueOnceForAll) {
  EXPECT_THROW(lazy.Value(), Error);
  EXPECT_EQ(runs, 0);
  const auto first = lazy.GetValueAsync();
  const auto second = lazy.GetValueAsync();
  work.SetResult("token");
  EXPECT_EQ(first.Result() + second.Result() + lazy.Value() + lazy.GetValueAsync().Result(), "tokentokentokentoken");
  EXPECT_EQ(runs, 1);
}

TEST_F(AsyncLazyTest, ASetValueReleasesAllAndCallsTheWorkOff) {
  const auto waiting = lazy.GetValueAsync();
  lazy.SetValue("");
  EXPECT_EQ(waiting.Result(), "");
  EXPECT_TRUE(token.stop_requested());
  work.SetResult("too late");
  EXPECT_EQ(lazy.Value(), "");
  lazy.SetValue("newer");
  EXPECT_EQ(lazy.GetValueAsync().Result(), "newer");
}

TEST_F(AsyncLazyTest, AFailureOrCancelReachesAllAndStaysUntilAValueIsSet) {
  const auto first = lazy.GetValueAsync();
  const auto second = lazy.GetValueAsync();
  work.TryCancel();
  EXPECT_THROW(first.Result(), Cancelled);
  EXPECT_THROW(second.Result(), Cancelled);
  EXPECT_THROW(lazy.GetValueAsync().Result(), Cancelled);
  EXPECT_EQ(runs, 1);
  lazy.SetValue("rescued");
  EXPECT_EQ(lazy.GetValueAsync().Result(), "rescued");
}

TEST_F(AsyncLazyTest, MayBeDroppedByWhoWaitsForIt) {
  auto dropped = std::make_unique<AsyncLazy<int>>([this](std::stop_token) -> Task<int> { return Later(); });
  const auto result = Drop(dropped);
  loop.RunFrame();
  EXPECT_EQ(result.Result(), 4);
}

TEST_F(AsyncLazyTest, AnAwaitedOneWorksOnceWhetherItsWorkWaitsOrBlocks) {
  int calls = 0;
  AbcAsyncLazy<int> waits{[&] {
    ++calls;
    return Later();
  }};
  AbcAsyncLazy<int> blocks{[&] {
    ++calls;
    return 5;
  }};
  EXPECT_EQ(calls, 0);
  const auto eight = Twice(waits);
  loop.RunFrame();
  EXPECT_EQ(eight.Result(), 8);
  const auto ten = Twice(blocks);
  while (!ten.IsDone()) loop.RunFrame();
  EXPECT_EQ(ten.Result(), 10);
  EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace base
