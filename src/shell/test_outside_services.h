#pragma once

#include "backend/integrations/adjust_service.h"
#include "base/container.h"
#include "interfaces/ads.h"

// Stand-ins for services of phones and outside companies that tests don't need.
namespace shell {

class NoAdjustService : public backend::IAdjustService {
 public:
  void Start() override {}
  base::Task<> RequestTrackingConsent() override { return base::Task<>::Done(); }
  void SetDeviceToken(const std::string&) override {}
  void TrackAppOpen() override {}
  void TrackPurchase(double, const std::string&, const std::string&) override {}
  std::string GetIdfaStatus() const override { return "unavailable"; }
  void TrackGameStart(int) override {}
  void TrackGameFinish(int) override {}
  void TrackLevelUp(int) override {}
  void TrackHasGameExperience() override {}
};

class NoAdMobIntegrationService final : public interfaces::IAdMobIntegrationService {
 public:
  using Result = interfaces::RewardedAdViewResult;
  void Init() override {}
  base::Task<Result> ShowRewardedAd(std::string) override { return base::Task<Result>::FromResult(Result::Failed); }
  bool IsAdAvailable(const std::string&) const override { return false; }
  int GetDailyAdViewCount(const std::string&) const override { return 0; }
  void TryShowConsentFlow(std::function<void()> completeAction) override { completeAction(); }
  void ShowPrivacyOptionsForm() override {}
};

inline void InstallNoOutsideServices(base::Container& container) {
  container.Single<NoAdjustService, backend::IAdjustService>();
  container.Single<interfaces::AdMobIntegrationSettings>();
  container.Single<NoAdMobIntegrationService, interfaces::IAdMobIntegrationService>();
}

}  // namespace shell
