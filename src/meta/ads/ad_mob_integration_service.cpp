#include "meta/ads/ad_mob_integration_service.h"

#include <fmt/ranges.h>

#include "base/log.h"
#include "base/record.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/domains/video_ads.h"

namespace meta {

using interfaces::UiCanvasList;
using platform::AdConsentStatus;

namespace {

constexpr double SecondsForLateVideo = 3;
constexpr double SecondsForLateReward = 1;
constexpr base::Duration Day = std::chrono::hours{24};

void LogError(const char* where, const std::optional<platform::AdError>& error) {
  if (error) base::LogWarning("{}ErrorCode: {} - {}", where, error->Code, error->Message);
}

void LogAdapters(const std::vector<platform::AdAdapter>& adapters) {
  std::vector<std::string> texts;
  for (const platform::AdAdapter& one : adapters)
    texts.push_back(fmt::format("{}: {} - {} - {}", one.Name, one.Description, one.State, one.Latency));
  base::LogInfo("AdMob adapter status: {}", fmt::join(texts, "; "));
}

// Darkness and silence around a video. Both end with it, however it ends.
class VideoBlackout {
 public:
  VideoBlackout(foundation::IUiSystem& ui, const foundation::UiViewDefinition& blackScreen,
                interfaces::IAudioService& audioService, platform::IHaptics& deviceHaptics, bool vibrates)
      : uiSystem(ui), screen(blackScreen), audio(audioService), haptics(deviceHaptics), hasVibrations(vibrates) {
    audio.SetMuteMaster(true);
    haptics.SetEnabled(false);
    uiSystem.Open(screen, UiCanvasList::LoadingScreen);
  }
  VideoBlackout(const VideoBlackout&) = delete;
  VideoBlackout& operator=(const VideoBlackout&) = delete;
  ~VideoBlackout() {
    // Whoever hears that the view closes may throw.
    base::RunLogged([this] { uiSystem.Close(screen, UiCanvasList::LoadingScreen); });
    haptics.SetEnabled(hasVibrations);
    audio.SetMuteMaster(false);
  }

 private:
  foundation::IUiSystem& uiSystem;
  const foundation::UiViewDefinition& screen;
  interfaces::IAudioService& audio;
  platform::IHaptics& haptics;
  const bool hasVibrations;
};

}  // namespace

base::Task<> RewardedAdWrapper::CreateAndLoad() {
  auto loaded = co_await sdk.Load(adUnitId, isPersonalized);
  if (!loaded) co_return;
  rewardedAd = std::move(loaded);
  rewardedAd->Closed.Subscribe(*this, [this] { ReportClosed().Forget(); });
  rewardedAd->FailedToShow.Subscribe(*this, [this] {
    if (watching) watching->TrySetResult(Result::Failed);
  });
  rewardedAd->Paid.Subscribe(*this, [this](std::int64_t value, const std::string& currencyCode) {
    attribution.TrackAdRevenue({"admob_sdk", static_cast<float>(value) / 1e6f, currencyCode});
  });
  onLoaded();
}

base::Task<RewardedAdWrapper::Result> RewardedAdWrapper::Show() {
  if (!CanShow()) co_await base::RealSeconds(SecondsForLateVideo);
  if (!CanShow()) co_return Result::Failed;
  hasReward = false;
  watching = std::make_shared<base::TaskSource<Result>>();
  const auto result = watching->GetTask();
  rewardedAd->Show([this] { hasReward = true; });
  co_return co_await result;
}

base::Task<> RewardedAdWrapper::ReportClosed() {
  if (!hasReward) co_await base::RealSeconds(SecondsForLateReward);
  if (watching) watching->TrySetResult(hasReward ? Result::Success : Result::Canceled);
  hasReward = false;
  co_await CreateAndLoad();
}

void AdMobIntegrationService::Init() {
  if (!settings->RewardedAdUnitIds.empty()) StartSdk().Forget();
}

base::Task<> AdMobIntegrationService::StartSdk() {
  if (const auto error = co_await consent->Update()) base::LogWarning("{} {}", error->Code, error->Message);
  const auto adapters = co_await sdk->Start();
  base::LogInfo("AdMob InitComplete");
  LogAdapters(adapters);
  const AdConsentStatus status = consent->GetStatus();
  base::LogInfo("PersonalizedAdsStatus status: {}", base::NameOf(status));
  const bool isPersonalized = status == AdConsentStatus::Obtained;
  for (const auto& [videoId, unitId] : settings->RewardedAdUnitIds) {
    auto& ad = rewardedAds[videoId];
    ad = std::make_unique<RewardedAdWrapper>(*sdk, *attribution, unitId, isPersonalized, [this, id = videoId] {
      messageBus->PublishOnMainThread(interfaces::RewardedAdMessages::RewardedAdLoaded{{}, id});
    });
    ad->CreateAndLoad().Forget();
  }
}

RewardedAdWrapper* AdMobIntegrationService::FindAd(const std::string& videoId) const {
  const auto found = rewardedAds.find(videoId);
  return found == rewardedAds.end() || IsDailyLimitExceeded() ? nullptr : found->second.get();
}

bool AdMobIntegrationService::IsDailyLimitExceeded() const {
  const auto& log = playerProfileService->MyPrivateProfile()->VideoWatchLog;
  return shared::VideoAdsHelper::AmountInTimeSpan(log, serverClock->UtcServer(), Day) >=
         shared::VideoAdsHelper::MaxAdsViewsTotalPer24H;
}

int AdMobIntegrationService::GetDailyAdViewCount(const std::string& videoId) const {
  const auto& log = playerProfileService->MyPrivateProfile()->VideoWatchLog;
  return shared::VideoAdsHelper::AmountInTimeSpanByVideo(videoId, log, serverClock->UtcServer(), Day);
}

bool AdMobIntegrationService::IsAdAvailable(const std::string& videoId) const {
  const RewardedAdWrapper* ad = FindAd(videoId);
  return ad && ad->CanShow();
}

base::Task<AdMobIntegrationService::Result> AdMobIntegrationService::ShowRewardedAd(std::string videoId) {
  RewardedAdWrapper* ad = FindAd(videoId);
  if (!ad) co_return Result::Failed;
  const VideoBlackout blackout{*uiSystem, uiCatalog->BlackScreen, *audioService, *haptics,
                               appService->VibrationsEnabled()};
  try {
    co_return co_await ad->Show();
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "A video");
  }
  co_return Result::Failed;
}

void AdMobIntegrationService::TryShowConsentFlow(std::function<void()> completeAction) {
  ShowConsentFlow(std::move(completeAction)).Forget();
}

base::Task<> AdMobIntegrationService::ShowConsentFlow(std::function<void()> completeAction) {
  try {
    const auto error = co_await consent->Update();
    LogError("ConsentInformation.Update ", error);
    if (!error)
      LogError("ConsentForm.LoadAndShowConsentFormIfRequired ", co_await consent->LoadAndShowFormIfRequired());
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "Consent");
  }
  completeAction();
}

void AdMobIntegrationService::ShowPrivacyOptionsForm() {
  ShowOptions().Forget();
}

base::Task<> AdMobIntegrationService::ShowOptions() {
  LogError("", co_await consent->ShowPrivacyOptionsForm());
}

}  // namespace meta
