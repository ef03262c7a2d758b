#pragma once

#include <map>
#include <memory>

#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/ads.h"
#include "interfaces/app_service.h"
#include "interfaces/audio.h"
#include "interfaces/player_profile.h"
#include "platform/ads/rewarded_ads.h"
#include "platform/attribution_sdk.h"
#include "platform/haptics.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// Keeps one video ready: loads it ahead, and the next one after each show.
class RewardedAdWrapper final : public base::Owner {
 public:
  using Result = interfaces::RewardedAdViewResult;

  RewardedAdWrapper(platform::IRewardedAdSdk& adSdk, platform::IAttributionSdk& attributionSdk, std::string unitId,
                    bool personalized, std::function<void()> loadedAction)
      : sdk(adSdk),
        attribution(attributionSdk),
        adUnitId(std::move(unitId)),
        isPersonalized(personalized),
        onLoaded(std::move(loadedAction)) {}
  ~RewardedAdWrapper() { EndWork(); }

  base::Task<> CreateAndLoad();
  bool CanShow() const { return rewardedAd && rewardedAd->CanShowAd(); }
  // Waits a moment for a video that is still on its way.
  base::Task<Result> Show();

 private:
  base::Task<> ReportClosed();

  platform::IRewardedAdSdk& sdk;
  platform::IAttributionSdk& attribution;
  const std::string adUnitId;
  const bool isPersonalized;
  const std::function<void()> onLoaded;
  std::shared_ptr<platform::IRewardedAd> rewardedAd;
  std::shared_ptr<base::TaskSource<Result>> watching;
  bool hasReward = false;
};

// Shows videos for a reward, a few a day. Starts nothing if the operator has no ad units.
class AdMobIntegrationService final : public interfaces::IAdMobIntegrationService, public base::Owner {
 public:
  using Result = interfaces::RewardedAdViewResult;

  void Init() override;
  base::Task<Result> ShowRewardedAd(std::string videoId) override;
  bool IsAdAvailable(const std::string& videoId) const override;
  int GetDailyAdViewCount(const std::string& videoId) const override;
  void TryShowConsentFlow(std::function<void()> completeAction) override;
  void ShowPrivacyOptionsForm() override;

 private:
  base::Task<> StartSdk();
  base::Task<> ShowConsentFlow(std::function<void()> completeAction);
  base::Task<> ShowOptions();
  bool IsDailyLimitExceeded() const;
  RewardedAdWrapper* FindAd(const std::string& videoId) const;

  // By video id; none before the SDK has started.
  std::map<std::string, std::unique_ptr<RewardedAdWrapper>> rewardedAds;

  base::Inject<interfaces::AdMobIntegrationSettings> settings;
  base::Inject<platform::IAdConsent> consent;
  base::Inject<platform::IRewardedAdSdk> sdk;
  base::Inject<platform::IAttributionSdk> attribution;
  base::Inject<platform::IHaptics> haptics;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace meta
