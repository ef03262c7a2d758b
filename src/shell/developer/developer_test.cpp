#include <gtest/gtest.h>

#include "shell/developer/app_info_overlay.h"
#include "shell/developer/console_feature_flags.h"
#include "shell/test_player.h"

namespace shell {
namespace {

class OneMarket final : public interfaces::IMarketService {
 public:
  std::string Market() const override { return shared::MarketIds::International; }
  void SetMarket(const std::string&) override {}
};

class SteadyScene final : public ISceneHost {
 public:
  void ReloadScene() override {}
  void StartGame() override {}
  void Quit() override {}
  void SetFrameRate(int) override {}
  int GetFrameRate() const override { return 60; }
};

class DeveloperTest : public SignedInTest {
 protected:
  DeveloperTest() {
    using Flags = backend::BaseFeatureFlags;
    flags.Values = {{Flags::FacebookEnabled, true}, {Flags::VipSystemEnabled, true}};
    scene.container.Single<OneMarket, interfaces::IMarketService>();
    scene.container.Single<SteadyScene, ISceneHost>();
    scene.container.Single<AppInfoOverlay>();
    scene.container.Single<ConsoleFeatureFlags, backend::IFeatureFlagOverrides>(
        "ff_ClubsEnabled=on ff_FacebookEnabled=off ff_VipSystemEnabled=maybe");
  }
};

TEST_F(DeveloperTest, TheOverlayTellsWhoPlaysAndHowFast) {
  Start();
  EXPECT_EQ(TextOf("BottomText"), "V: 1.2.3 GameId: skt Env: prod GCP: skt-prod UserId: anna Market: international");
  scene.Wait(2.1);
  scene.stage.SavePicture("overlay");
  EXPECT_TRUE(TextOf("TopText").starts_with("FPS: 30 Max: 60 | 0.0ms")) << TextOf("TopText");
  Get<AppInfoOverlay>().Enable(false);
  EXPECT_THROW(scene.Find("TopText"), base::Error);
}

TEST_F(DeveloperTest, FlagsCanBeForced) {
  Start();
  auto& flags = Get<backend::IFeatureFlagsService>();
  EXPECT_TRUE(flags.IsOn("ff_ClubsEnabled"));
  EXPECT_FALSE(flags.IsOn("ff_FacebookEnabled"));
  EXPECT_EQ(flags.GetFlag("ff_VipSystemEnabled").Source, backend::FeatureFlagValueSource::Default);
}

}  // namespace
}  // namespace shell
