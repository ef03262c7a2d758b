#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "backend/appengine/backend_service.h"
#include "backend/integrations/adjust_service.h"
#include "backend/integrations/notification_service.h"
#include "interfaces/app_service.h"
#include "interfaces/market_service.h"
#include "platform/device_info.h"
#include "platform/local_preferences.h"
#include "shared/wire/tracking.h"

namespace backend {

struct LoadingSteps {
  static constexpr const char* InitializeApp = "InitializeApp";
  static constexpr const char* FirebaseInitialized = "FirebaseInitialized";
  static constexpr const char* FirebaseAuthenticated = "FirebaseAuthenticated";
  static constexpr const char* LoginSuccessful = "LoginSuccessful";
  static constexpr const char* BootComplete = "BootComplete";
  static constexpr const char* EnterGame = "EnterGame";
};

struct FuteSteps {
  static constexpr const char* GameExperienceStart = "game_experience_start";
  static constexpr const char* GameExperienceResult = "game_experience_result";
  static constexpr const char* PreferredVariantStart = "preferred_variant_start";
  static constexpr const char* PreferredVariantResult = "preferred_variant_result";
  static constexpr const char* StartFirstGame = "start_first_game";
  static constexpr const char* WelcomeGiftStart = "welcome_gift_start";
  static constexpr const char* WelcomeGiftCollected = "welcome_gift_collected";
  static constexpr const char* SelectCardStyleStart = "select_card_style_start";
  static constexpr const char* SelectCardStyleResult = "select_card_style_result";
  static constexpr const char* ShowRulesPopupStart = "show_rules_popup_start";
  static constexpr const char* ShowRulesPopupResult = "show_rules_popup_result";
};

struct TrackingUtility {
  // "phone", "tablet", "browser" or "unknown".
  static std::string GetDeviceType(platform::DeviceKind kind, float screenSize);
  // The diagonal in inches with two decimals; 0 when the screen does not tell.
  static float GetScreenSize(const platform::ScreenMetrics& screen);
};

// Tells the game's own statistics what players do. Nobody waits for it.
class ITracker {
 public:
  virtual ~ITracker() = default;
  // Only for players who are signed in.
  virtual void ActivateApp(bool fromBackground) = 0;
  // These two wait for the login.
  virtual void EnterScreen(const std::string& screenName, const std::string& referrer) = 0;
  virtual void ScreenAction(const std::string& screenName, const std::string& screenAction) = 0;
  virtual void SetUserInteractionDuringLoadingStep() = 0;
  // Only the first step travels.
  virtual void LoadingStep(const std::string& stepId) = 0;
  virtual void Ftue(const std::string& stepId, const shared::FtueValues& values) = 0;
  // The player has logged in.
  virtual void FlushPreLoginEvents() = 0;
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
