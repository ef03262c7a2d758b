#pragma once

#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/user_prefs.h"
#include "platform/ads/rewarded_ads.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// Asks on a popup, and remembers the answer on this device.
class StandInAdConsent final : public platform::IAdConsent, public base::Owner {
 public:
  using Result = std::optional<platform::AdError>;

  platform::AdConsentStatus GetStatus() const override;
  base::Task<Result> Update() override { return base::Task<Result>::FromResult({}); }
  base::Task<Result> LoadAndShowFormIfRequired() override;
  base::Task<Result> ShowPrivacyOptionsForm() override;

 private:
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<shell::L10N> l10n;
};

// How the stand-in answers, so that an app can be seen in each case.
struct StandInAdSettings {
  // Videos that can't be loaded before the first that can.
  int failedLoads = 0;
  // From the end of a video to the word that its reward is earned.
  double secondsToReward = 0;
};

// In place of adverts a number counts down. Who closes it early gets nothing.
class StandInAdSdk final : public platform::IRewardedAdSdk, public base::Owner {
 public:
  explicit StandInAdSdk(StandInAdSettings adSettings = {}) : settings(adSettings) {}

  base::Task<std::vector<platform::AdAdapter>> Start() override {
    return base::Task<std::vector<platform::AdAdapter>>::FromResult({});
  }
  base::Task<std::shared_ptr<platform::IRewardedAd>> Load(std::string adUnitId, bool isPersonalized) override;

 private:
  StandInAdSettings settings;
  const foundation::UiViewDefinition videoView{"StandInVideo"};
  base::Inject<foundation::IUiSystem> uiSystem;
};

}  // namespace meta
