#include <gtest/gtest.h>

#include "shell/app/timers.h"
#include "shell/test_player.h"

namespace shell {
namespace {

class TimerTest : public SignedInTest, public base::Owner {};

TEST_F(TimerTest, ACountDownThatHasRunOutIsToldOnce) {
  scene.container.Single<TimerService>();
  Start();
  auto& timers = Get<TimerService>();
  const auto listening = timers.TimerStartListen();
  const auto countDown = [now = scene.stage.GetClock().UtcNow()](std::int64_t seconds) {
    return shared::DocumentMap{{"startTime", now}, {"duration", seconds}};
  };
  const std::string path = shared::TimerConstants::GetTimerDocumentPath("Default/v1", User);
  backend.documents.contents[path] = {{"chips", countDown(5)}, {"wheel", countDown(60)}};
  backend.documents.Deliver(path);
  scene.Wait(0.05);
  EXPECT_TRUE(listening.IsDone());

  std::string finished;
  Get<foundation::IMessageBus>().Subscribe<interfaces::TimerMessages::Finished>(
      *this, [&](const auto& message) { finished += message.TimerId; });
  const std::size_t calls = backend.http.requests.size();
  scene.Wait(4.5);
  EXPECT_TRUE(timers.IsTimerRunning("chips"));
  backend.http.Reply(200, "{}");
  scene.Wait(2);
  EXPECT_EQ(finished, "chips");
  ASSERT_EQ(backend.http.requests.size(), calls + 1);
  EXPECT_EQ(backend.http.requests.back().Body, R"({"TimerId":"chips"})");
  EXPECT_TRUE(timers.IsTimerRunning("wheel"));
}

}  // namespace
}  // namespace shell
