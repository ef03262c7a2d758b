#include "meta/ads/stand_in_ads.h"

#include "interfaces/ads.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/popups.h"

namespace meta {

using interfaces::UiCanvasList;
using interfaces::UserPrefsKeys;
using platform::AdConsentStatus;

namespace {

class StandInVideo final : public platform::IRewardedAd {
 public:
  StandInVideo(base::Owner& adSdk, foundation::IUiSystem& ui, const foundation::UiViewDefinition& videoView,
               double rewardDelay)
      : sdk(adSdk), uiSystem(ui), view(videoView), secondsToReward(rewardDelay) {}

  bool CanShowAd() const override { return !wasShown; }
  // In front of the black screen that the app draws behind its videos.
  void Show(std::function<void()> onReward) override {
    wasShown = true;
    if (secondsToReward > 0) {
      // The SDK owns the delayed call: this video may be destroyed by then.
      onReward = [&owner = sdk, delay = secondsToReward, reward = std::move(onReward)] {
        base::CallAfter(owner, delay, reward).Forget();
      };
    }
    uiSystem.Open(view, UiCanvasList::ForegroundPopups,
                  interfaces::StandInVideoUiData{{}, std::move(onReward), [this] { Closed.Raise(); }});
  }

 private:
  base::Owner& sdk;
  foundation::IUiSystem& uiSystem;
  const foundation::UiViewDefinition& view;
  const double secondsToReward;
  bool wasShown = false;
};

}  // namespace

AdConsentStatus StandInAdConsent::GetStatus() const {
  const auto* preferences = userPrefsService->Local();
  return preferences ? static_cast<AdConsentStatus>(preferences->GetInt(UserPrefsKeys::PersonalizedAdsStatus))
                     : AdConsentStatus::Unknown;
}

base::Task<StandInAdConsent::Result> StandInAdConsent::LoadAndShowFormIfRequired() {
  if (GetStatus() != AdConsentStatus::Unknown) co_return Result{};
  co_return co_await ShowPrivacyOptionsForm();
}

base::Task<StandInAdConsent::Result> StandInAdConsent::ShowPrivacyOptionsForm() {
  const auto answer = std::make_shared<base::TaskSource<AdConsentStatus>>();
  shell::ConfirmPopupUiData question;
  question.HeaderText = l10n->GetText("AdConsent.Header");
  question.MessageText = l10n->GetText("AdConsent.Copy");
  question.ConfirmAction = [answer] { answer->TrySetResult(AdConsentStatus::Obtained); };
  question.CancelAction = [answer] { answer->TrySetResult(AdConsentStatus::Required); };
  question.CloseOnBackButton = true;
  uiSystem->Open(uiCatalog->ConfirmPopup, UiCanvasList::ForegroundPopups, std::move(question));
  const AdConsentStatus status = co_await answer->GetTask();
  userPrefsService->Local()->SetInt(UserPrefsKeys::PersonalizedAdsStatus, static_cast<int>(status));
  co_return Result{};
}

base::Task<std::shared_ptr<platform::IRewardedAd>> StandInAdSdk::Load(std::string, bool) {
  co_await base::RealSeconds(1);
  if (settings.failedLoads > 0) {
    --settings.failedLoads;
    co_return nullptr;
  }
  co_return std::make_shared<StandInVideo>(*this, *uiSystem, videoView, settings.secondsToReward);
}

}  // namespace meta
