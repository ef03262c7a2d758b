#include "match/widgets.h"

#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "match/widgets/gameplay_timer_widget.h"

namespace match {
namespace {

class NotedSounds final : public interfaces::IAudioService {
 public:
  void InitWithUserPrefs() override {}
  void ReleasedLoadedAssets() override {}
  void PreloadSfx(const interfaces::AudioClipDefinition&) override {}
  void PlaySfx(const interfaces::AudioClipDefinition&) override {}
  void PlaySfxLoop(const interfaces::AudioClipDefinition&) override { isLooping = true; }
  void StopSfxLoop(const interfaces::AudioClipDefinition&) override { isLooping = false; }
  void StopAllSfxLoops() override {}
  void PlayMusic(const interfaces::AudioClipDefinition&, float) override {}
  void StopMusic(float) override {}
  void SetMuteMaster(bool) override {}
  void SetMuteChannel(const std::string&, bool) override {}
  bool IsChannelMuted(const std::string&) const override { return false; }
  bool isLooping = false;
};

TEST(GameplayTimerWidgetTest, TellsTheHalfOfATurnAndItsLastSeconds) {
  foundation::TestScene scene;
  base::ServerClock serverClock{scene.stage.clock};
  NotedSounds sounds;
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
  timer.GetNode().SetActive(false);
  EXPECT_FALSE(sounds.isLooping) << "the player has left the table";
}

}  // namespace
}  // namespace match
