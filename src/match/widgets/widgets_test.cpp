#include "match/widgets.h"

#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "interfaces/test_sounds.h"
#include "match/widgets/gameplay_timer_widget.h"

namespace match {
namespace {

TEST(GameplayTimerWidgetTest, TellsTheHalfOfATurnAndItsLastSeconds) {
  foundation::TestScene scene;
  base::ServerClock serverClock{scene.stage.clock};
  interfaces::NotedSounds sounds;
  scene.container.Instance(serverClock);
  scene.container.Instance<interfaces::IAudioService>(sounds);
  scene.container.Single<interfaces::AudioCatalog>();
  scene.container.Single<platform::LocalHaptics, platform::IHaptics>();
  AddMatchWidgets(scene.widgets);
  scene.Start();
  auto& timer =
      *scene.views.Load("match/TurnTimer", scene.stage.GetRoot(), &scene.container).Get<GameplayTimerWidget>();
  const auto& ring = *timer.GetNode().FindBelow("ProgressImage")->Get<engine::Image>();
  int halves = 0;
  timer.HalfTimePassed = [&halves] { ++halves; };
  const auto begin = [&](int seconds) {
    const base::TimePoint now = serverClock.UtcServer();
    timer.SetTimestamps(now, now + std::chrono::seconds{seconds});
    timer.EnableAlertSound(true);
  };

  begin(20);
  scene.Wait(5);
  EXPECT_NEAR(ring.GetFilledShare(), 0.75f, 0.01f);
  EXPECT_EQ(halves, 0);
  scene.Wait(12);
  EXPECT_EQ(halves, 1);
  EXPECT_FALSE(sounds.isLooping);
  scene.Wait(1);
  EXPECT_TRUE(sounds.isLooping);
  begin(20);
  EXPECT_FALSE(sounds.isLooping) << "the next turn";
  scene.Wait(18);
  EXPECT_EQ(halves, 2);
  EXPECT_TRUE(sounds.isLooping);
  scene.Wait(3);
  EXPECT_FALSE(sounds.isLooping) << "the time is over";
  EXPECT_EQ(ring.GetFilledShare(), 0);

  begin(20);
  scene.Wait(18);
  timer.Stop();
  EXPECT_FALSE(sounds.isLooping) << "the player has moved";

  begin(20);
  scene.Wait(18);
  timer.GetNode().SetActive(false);
  EXPECT_FALSE(sounds.isLooping) << "the player has left the table";
}

}  // namespace
}  // namespace match
