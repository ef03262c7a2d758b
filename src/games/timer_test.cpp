#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "shell/app/timers.h"

namespace games {
namespace {

class TimerTest : public LobbyTest, public base::Owner {};

TEST_F(TimerTest, ACountDownThatHasRunOutIsToldOnce) {
  scene.container.Single<shell::TimerService>();
  Start({}, {});
  auto& timers = Get<shell::TimerService>();
  const auto listening = timers.TimerStartListen();
  const auto countDown = [now = scene.stage.GetClock().UtcNow()](std::int64_t seconds) {
    return shared::DocumentMap{{"startTime", now}, {"duration", seconds}};
  };
  Write(shared::TimerConstants::GetTimerDocumentPath(Root, User), {{"chips", countDown(5)}, {"wheel", countDown(60)}});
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
}  // namespace games
