#include "backend/appengine/tracking_service.h"

#include <cmath>

#include "base/log.h"
#include "base/text.h"
#include "shared/config/markets.h"

namespace backend {
namespace {

using EventType = shared::FrontendTrackingEventType;

constexpr int MaxRetries = 3;
constexpr base::Duration SendTimeout = std::chrono::minutes{2};
constexpr float SmallestTablet = 6.5F;

struct DeviceInfo : platform::HardwareInfo {
  std::string DeviceModelName;
  float ScreenSize = 0;
};
BOOST_DESCRIBE_STRUCT(DeviceInfo, (platform::HardwareInfo), (DeviceModelName, ScreenSize))

}  // namespace

std::string TrackingUtility::GetDeviceType(platform::DeviceKind kind, float screenSize) {
  if (kind == platform::DeviceKind::Desktop) return "browser";
  if (kind != platform::DeviceKind::Handheld) return "unknown";
  return screenSize > SmallestTablet ? "tablet" : "phone";
}

float TrackingUtility::GetScreenSize(const platform::ScreenMetrics& screen) {
  if (screen.Dpi <= 0) return 0;
  const double inches = std::hypot(screen.Width, screen.Height) / static_cast<double>(screen.Dpi);
  return static_cast<float>(std::nearbyint(inches * 100) / 100);
}

void Tracker::Initialize() {
  eventId = preferences->GetInt(EventIdPlayerPrefsKey, -1);
  ifa = deviceInfo->RequestAdvertisingId();
}

void Tracker::ActivateApp(bool fromBackground) {
  if (const auto user = firebaseService->GetCurrentUser()) SendActivation(fromBackground, *user).Forget();
}

base::Task<> Tracker::SendActivation(bool fromBackground, shared::SignedInUser user) {
  const auto isConnected = [&user](const char* connectType) {
    return shared::TrackingAuthConnect::IsConnected(connectType, user.Providers);
  };
  const float screenSize = TrackingUtility::GetScreenSize(deviceInfo->GetScreen());
  EventData data;
  data.FromBackground = fromBackground;
  data.PlatformVersion = deviceInfo->GetOperatingSystem();
  data.DeviceModel = deviceInfo->GetDeviceModel();
  data.Language = deviceInfo->GetSystemLanguage();
  data.DeviceType = TrackingUtility::GetDeviceType(deviceInfo->GetKind(), screenSize);
  data.Platform = shared::FrontendPlatform::Android;
  data.Ifv = base::NoneIfEmpty(deviceIdentity->GetDeviceId());
  data.DeviceInfo = DescribeDevice();
  data.PushEnabled = notificationService && notificationService->PushNotificationsEnabled();
  data.IfaTrackingStatus = adjustService ? adjustService->GetIdfaStatus() : "tracking_allowed";
  data.Ifa = base::NoneIfEmpty(co_await *ifa);
  data.AuthGoogleConnect = isConnected(shared::TrackingAuthConnect::Google);
  data.AuthAppleConnect = isConnected(shared::TrackingAuthConnect::Apple);
  data.AuthFacebookConnect = isConnected(shared::TrackingAuthConnect::Facebook);
  data.Market = marketService ? marketService->Market() : shared::MarketIds::International;
  co_await Send(EventType::ActivateApp, std::move(data));
}

std::string Tracker::DescribeDevice() const {
  DeviceInfo info{deviceInfo->GetHardware(), deviceInfo->GetDeviceModel(),
                  TrackingUtility::GetScreenSize(deviceInfo->GetScreen())};
  return base::ToJson(info);
}

void Tracker::EnterScreen(const std::string& screenName, const std::string& referrer) {
  EventData data;
  data.ScreenName = screenName;
  data.Referrer = base::NoneIfEmpty(referrer);
  SendOrHold(EventType::EnterScreen, std::move(data));
}

void Tracker::ScreenAction(const std::string& screenName, const std::string& screenAction) {
  EventData data;
  data.ScreenName = screenName;
  data.ScreenAction = screenAction;
  SendOrHold(EventType::ScreenAction, std::move(data));
}

void Tracker::LoadingStep(const std::string& stepId) {
  if (stepId != LoadingSteps::InitializeApp) return;
  EventData data;
  data.LoadingStep = stepId;
  data.TimeSinceStartup = appService ? base::FromSeconds(static_cast<double>(appService->GetTimeSinceStartup()))
                                     : base::MainLoop::Current().GetClock().SinceStart();
  data.HadUserInteraction = hadUserInteractionDuringLoadingStep;
  Send(EventType::LoadingStep, std::move(data)).Forget();
}

void Tracker::Ftue(const std::string& stepId, const shared::FtueValues& values) {
  EventData data;
  data.FtueStep = stepId;
  if (values.GameExperience || values.PreferredVariant || values.PreferredCardStyle) data.FtueValues = values;
  Send(EventType::Ftue, std::move(data)).Forget();
}

void Tracker::SendOrHold(std::string eventType, EventData data) {
  if (flushedPreLoginEvents) {
    Send(std::move(eventType), std::move(data)).Forget();
  } else {
    preLoginEvents.emplace_back(std::move(eventType), std::move(data));
  }
}

void Tracker::FlushPreLoginEvents() {
  flushedPreLoginEvents = true;
  for (auto& [eventType, data] : std::exchange(preLoginEvents, {})) {
    Send(std::move(eventType), std::move(data)).Forget();
  }
}

base::Task<> Tracker::Send(std::string eventType, EventData data) {
  data.EnrichWithEventId(++eventId);
  data.EnrichWithTimezone(base::MainLoop::Current().GetClock().UtcOffset());
  try {
    preferences->SetInt(EventIdPlayerPrefsKey, eventId);
    preferences->Save();
    co_await backendService->CallAs<shared::FrontendTrackingRequests::TrackEvent>(
        [this] { return Authorize(); }, backendSettings->MetaGameInfo, {std::move(data)},
        {.Timeout = SendTimeout, .RequestParameters = {{"eventType", eventType}}});
  } catch (const base::Error& error) {
    base::LogError("Tracking type {} failed due to exception: {}", eventType, error.what());
  }
}

base::Task<platform::HttpHeaders> Tracker::Authorize() {
  for (int retries = MaxRetries;; --retries) {
    try {
      const auto token = co_await firebaseService->GetCurrentUserToken();
      if (!token) co_return platform::HttpHeaders{};
      co_return platform::HttpHeaders{{shared::HttpHeaderKeys::Authorization, "Bearer " + *token}};
    } catch (const base::Error&) {
      if (retries == 0) throw;
    }
    base::LogWarning("Failed getting token, retrying...");
    co_await base::RealSeconds(1);
  }
}

}  // namespace backend
