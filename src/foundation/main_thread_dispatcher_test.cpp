#include "foundation/main_thread_dispatcher.h"

#include <gtest/gtest.h>
#include <string>

#include "base/log.h"

namespace foundation {
namespace {

class MainThreadDispatcherTest : public testing::Test, public base::Owner {
 protected:
  MainThreadDispatcherTest() { dispatcher.Initialize(); }
  std::function<void()> Note(std::string what) {
    return [this, what] { log += what + " "; };
  }

  base::SteppedClock clock;
  base::MainLoop loop{clock};
  MainThreadDispatcher dispatcher;
  std::string log;
};

TEST_F(MainThreadDispatcherTest, WorkRunsAtOnceUnlessItWouldOvertake) {
  dispatcher.Post(Note("now"));
  dispatcher.Post(Note("forced"), true);
  dispatcher.Post(Note("behind"));
  dispatcher.Run(Note("run"));
  EXPECT_EQ(log, "now ");
  dispatcher.Tick();
  EXPECT_EQ(log, "now forced behind run ");
}

TEST_F(MainThreadDispatcherTest, WhatIsAddedWhileTheQueueRunsStillRunsInIt) {
  dispatcher.Post(
      [this] {
        dispatcher.Post(Note("nested"));
        dispatcher.Post(Note("later"), true);
        log += "outer ";
      },
      true);
  dispatcher.Tick();
  EXPECT_EQ(log, "nested outer later ");
}

TEST_F(MainThreadDispatcherTest, BeforeItStartsAllWorkWaits) {
  MainThreadDispatcher early;
  early.Post(Note("early"));
  EXPECT_EQ(log, "");
  early.Initialize();
  early.Tick();
  EXPECT_EQ(log, "early ");
}

TEST_F(MainThreadDispatcherTest, AFailureIsLoggedAndTheRestRuns) {
  std::string logged;
  const base::LogHook hook{[&](base::LogLevel, std::string_view line) { logged += line; }};
  dispatcher.Post([] { throw base::Error("spilt coffee"); }, true);
  dispatcher.Post(Note("rest"), true);
  dispatcher.Tick();
  EXPECT_NE(logged.find("spilt coffee"), std::string::npos);
  EXPECT_EQ(log, "rest ");
}

TEST_F(MainThreadDispatcherTest, WorkDiesWithItsOwner) {
  class Guest : public base::Owner {};
  auto guest = std::make_unique<Guest>();
  dispatcher.Post(*guest, Note("at once"));
  dispatcher.Post(*guest, Note("too late"), true);
  dispatcher.Post(*this, Note("host"), true);
  guest.reset();
  dispatcher.Tick();
  EXPECT_EQ(log, "at once host ");
}

// Runs `call` on another thread while this one drains the queue; returns the text of its error.
std::string RunOutside(MainThreadDispatcher& dispatcher, const std::function<void()>& call) {
  std::atomic<bool> done = false;
  std::string error;
  std::thread thread{[&] {
    try {
      call();
    } catch (const base::Error& caught) {
      error = caught.what();
    }
    done = true;
  }};
  while (!done) dispatcher.Tick();
  thread.join();
  return error;
}

TEST_F(MainThreadDispatcherTest, RunBlocksAnotherThreadAndHandsItTheError) {
  const auto main = std::this_thread::get_id();
  bool onMain = false;
  EXPECT_EQ(RunOutside(dispatcher, [&] { dispatcher.Run([&] { onMain = std::this_thread::get_id() == main; }); }), "");
  EXPECT_TRUE(onMain);
  EXPECT_EQ(RunOutside(dispatcher, [&] { dispatcher.Run([] { throw base::Error("no"); }); }), "no");
}

TEST_F(MainThreadDispatcherTest, RunGivesUpOnABusyMainThreadAndTheWorkIsDropped) {
  bool cancelled = false;
  std::thread{[&] {
    try {
      dispatcher.Run(Note("dropped"), std::chrono::milliseconds{1});
    } catch (const base::Cancelled&) {
      cancelled = true;
    }
  }}.join();
  dispatcher.Tick();
  EXPECT_TRUE(cancelled);
  EXPECT_EQ(log, "");
}

TEST_F(MainThreadDispatcherTest, RunAsyncGivesTheOutcomeAlsoOfATask) {
  EXPECT_EQ(dispatcher.RunAsync([] { return 3; }).Result(), 3);
  EXPECT_THROW(dispatcher.RunAsync([] { throw base::Error("inline"); }).Forget(), base::Error);

  base::TaskSource<std::string> answer;
  dispatcher.Post(Note("first"), true);
  const auto queued = dispatcher.RunAsync([&] { return answer.GetTask(); });
  const auto failing = dispatcher.RunAsync([]() -> int { throw base::Error("queued"); });
  dispatcher.Tick();
  EXPECT_FALSE(queued.IsDone());
  answer.SetResult("yes");
  EXPECT_EQ(queued.Result(), "yes");
  EXPECT_THROW(failing.Result(), base::Error);
}

TEST_F(MainThreadDispatcherTest, OnlyWorkThatHadToWaitLooksAtItsToken) {
  std::stop_source stopped;
  stopped.request_stop();
  dispatcher.RunAsync(Note("inline"), stopped.get_token()).Result();
  dispatcher.Post(Note("queue"), true);
  const auto queued = dispatcher.RunAsync(Note("never"), stopped.get_token());
  dispatcher.Tick();
  EXPECT_THROW(queued.Result(), base::Cancelled);
  EXPECT_EQ(log, "inline queue ");
}

}  // namespace
}  // namespace foundation
