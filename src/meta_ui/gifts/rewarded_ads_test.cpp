#include <gtest/gtest.h>

#include "meta/ads/ad_mob_integration_service.h"
#include "meta/ads/stand_in_ads.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using namespace std::chrono_literals;
using Result = interfaces::RewardedAdViewResult;

class RewardedAdsTest : public LobbyTest {
 protected:
  RewardedAdsTest() {
    own.Instance(settings);
    own.Instance<platform::IAttributionSdk>(attribution);
    own.Single<meta::StandInAdConsent, platform::IAdConsent>();
  }
  ~RewardedAdsTest() override { own.Stop(); }

  interfaces::IAdMobIntegrationService& StartAds(meta::StandInAdSettings adSettings = {}) {
    own.Single<meta::StandInAdSdk, platform::IRewardedAdSdk>(adSettings);
    own.Single<meta::AdMobIntegrationService, interfaces::IAdMobIntegrationService>();
    Start({}, {});
    own.Start();
    auto& ads = own.Get<interfaces::IAdMobIntegrationService>();
    ads.Init();
    scene.Wait(1.2);
    return ads;
  }
  void SetViews(int count, base::Duration age) {
    shared::PrivateProfile own;
    own.VideoWatchLog.assign(static_cast<std::size_t>(count),
                             {.VideoId = "free_chips", .Timestamp = scene.stage.GetClock().UtcNow() - age});
    Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User), shared::ToDocument(own));
  }

  interfaces::AdMobIntegrationSettings settings{{{"free_chips", "unit"}}};
  platform::LocalAttributionSdk attribution;
  base::Container own{&scene.container};
};

TEST_F(RewardedAdsTest, WhoWatchesToTheEndIsRewarded) {
  auto& ads = StartAds();
  ASSERT_TRUE(ads.IsAdAvailable("free_chips"));
  const auto watched = ads.ShowRewardedAd("free_chips");
  scene.Wait(1.5);
  scene.stage.SavePicture("stand_in_video");
  EXPECT_TRUE(Sees("StandInVideo"));
  scene.Wait(2.5);
  ASSERT_TRUE(watched.IsDone());
  EXPECT_EQ(watched.Result(), Result::Success);
  scene.Wait(1.2);
  EXPECT_FALSE(Sees("BlackScreen"));
  EXPECT_TRUE(ads.IsAdAvailable("free_chips")) << "the next one is loaded";

  const auto left = ads.ShowRewardedAd("free_chips");
  scene.Wait(1);
  scene.Click("CloseButton");
  scene.Wait(2);
  ASSERT_TRUE(left.IsDone());
  EXPECT_EQ(left.Result(), Result::Canceled);
  EXPECT_FALSE(Sees("BlackScreen"));
}

TEST_F(RewardedAdsTest, TheRewardMayComeAMomentAfterTheVideo) {
  auto& ads = StartAds({.secondsToReward = 0.8});
  const auto watched = ads.ShowRewardedAd("free_chips");
  scene.Wait(5);
  ASSERT_TRUE(watched.IsDone());
  EXPECT_EQ(watched.Result(), Result::Success);
}

TEST_F(RewardedAdsTest, WithoutAVideoTheLightGoesOnAgain) {
  auto& ads = StartAds({.failedLoads = 1});
  EXPECT_FALSE(ads.IsAdAvailable("free_chips"));
  const auto watched = ads.ShowRewardedAd("free_chips");
  scene.Wait(1);
  EXPECT_TRUE(Sees("BlackScreen"));
  EXPECT_FALSE(watched.IsDone());
  scene.Wait(2.5);
  ASSERT_TRUE(watched.IsDone());
  EXPECT_EQ(watched.Result(), Result::Failed);
  EXPECT_FALSE(Sees("BlackScreen"));
}

TEST_F(RewardedAdsTest, EightADayAreEnough) {
  auto& ads = StartAds();
  SetViews(7, 1h);
  EXPECT_TRUE(ads.IsAdAvailable("free_chips"));
  SetViews(8, 1h);
  EXPECT_FALSE(ads.IsAdAvailable("free_chips"));
  EXPECT_EQ(ads.ShowRewardedAd("free_chips").Result(), Result::Failed);
  SetViews(8, 24h);
  EXPECT_TRUE(ads.IsAdAvailable("free_chips"));
}

TEST_F(RewardedAdsTest, ConsentIsAskedForOnce) {
  auto& ads = StartAds();
  int answers = 0;
  ads.TryShowConsentFlow([&] { ++answers; });
  scene.Wait(0.6);
  scene.stage.SavePicture("ad_consent");
  EXPECT_EQ(answers, 0);
  scene.Click("ConfirmButton");
  scene.Wait(0.5);
  EXPECT_EQ(answers, 1);
  ads.TryShowConsentFlow([&] { ++answers; });
  scene.Wait(0.1);
  EXPECT_EQ(answers, 2);
}

TEST_F(RewardedAdsTest, WithoutUnitsThereAreNone) {
  settings.RewardedAdUnitIds.clear();
  auto& ads = StartAds();
  EXPECT_FALSE(ads.IsAdAvailable("free_chips"));
  EXPECT_EQ(ads.ShowRewardedAd("free_chips").Result(), Result::Failed);
}

}  // namespace
}  // namespace meta_ui
