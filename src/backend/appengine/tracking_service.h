#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "backend/appengine/backend_service.h"
#include "backend/appengine/tracker.h"
#include "backend/integrations/adjust_service.h"
#include "backend/integrations/notification_service.h"
#include "interfaces/app_service.h"
#include "interfaces/market_service.h"
#include "platform/device_info.h"
#include "platform/local_preferences.h"

namespace backend {

struct TrackingUtility {
  // "phone", "tablet", "browser" or "unknown".
  static std::string GetDeviceType(platform::DeviceKind kind, float screenSize);
  // The diagonal in inches with two decimals; 0 when it is unknown.
  static float GetScreenSize(const platform::ScreenMetrics& screen);
};

class Tracker final : public ITracker, public base::Owner {
 public:
  static constexpr const char* EventIdPlayerPrefsKey = "Tracker_EventId";

  void Initialize();
  void ActivateApp(bool fromBackground) override;
  void EnterScreen(const std::string& screenName, const std::string& referrer) override;
  void ScreenAction(const std::string& screenName, const std::string& screenAction) override;
  void SetUserInteractionDuringLoadingStep() override { hadUserInteractionDuringLoadingStep = true; }
  void LoadingStep(const std::string& stepId) override;
  void Ftue(const std::string& stepId, const shared::FtueValues& values) override;
  void FlushPreLoginEvents() override;

 private:
  using EventData = shared::FrontendTrackingEventData;

  base::Task<> SendActivation(bool fromBackground, shared::SignedInUser user);
  void SendOrHold(std::string eventType, EventData data);
  base::Task<> Send(std::string eventType, EventData data);
  base::Task<platform::HttpHeaders> Authorize();
  std::string DescribeDevice() const;

  base::Inject<IBackendService> backendService;
  base::Inject<BackendSettings> backendSettings;
  base::Inject<IFirebaseService> firebaseService;
  base::Inject<platform::ILocalPreferences> preferences;
  base::Inject<platform::IDeviceInfo> deviceInfo;
  base::Inject<platform::IDeviceIdentity> deviceIdentity;
  base::OptionalInject<interfaces::IAppService> appService;
  base::OptionalInject<interfaces::IMarketService> marketService;
  base::OptionalInject<INotificationService> notificationService;
  base::OptionalInject<IAdjustService> adjustService;

  int eventId = -1;
  std::optional<base::Task<std::string>> ifa;
  bool hadUserInteractionDuringLoadingStep = false;
  std::vector<std::pair<std::string, EventData>> preLoginEvents;
  bool flushedPreLoginEvents = false;
};

}  // namespace backend
