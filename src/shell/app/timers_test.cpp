#include "shell/app/timers.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "foundation/test_scene.h"

namespace shell {
namespace {

struct Subscriber final : base::Owner {};

TEST(TickServiceTest, TicksOnceASecondAlsoWhenASubscriberFails) {
  foundation::TestScene scene;
  scene.container.Single<TickService>();
  scene.Start();
  Subscriber failing, counting;
  int failures = 0;
  int ticks = 0;
  scene.GetBus().Subscribe<interfaces::TickMessages::EverySecond>(failing, [&](const auto&) {
    ++failures;
    throw base::Error("out of order");
  });
  const base::LogHook hook{[](base::LogLevel, std::string_view) {}};
  scene.GetBus().Subscribe<interfaces::TickMessages::EverySecond>(counting, [&](const auto&) { ++ticks; });
  scene.container.Get<TickService>().StartTicking();
  scene.Wait(3.5);
  EXPECT_EQ(failures, 4);
  EXPECT_EQ(ticks, 4);
}

}  // namespace
}  // namespace shell
