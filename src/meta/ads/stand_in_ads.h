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

// Asks in a popup, and remembers the answer on this device.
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

// How the stand-in answers, so that each case can be tried in an app.
struct StandInAdSettings {
  // Loads that fail before the first that succeeds.
  int failedLoads = 0;
  // From the end of a video until its reward is reported.
  double secondsToReward = 0;
};

// Counts down in place of adverts. A player who closes the count-down early gets nothing.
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
