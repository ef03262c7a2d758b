#pragma once

#include <memory>

#include "backend/appengine/tracker.h"
#include "backend/firebase/firebase_service.h"
#include "backend/functions/meta_game_functions.h"
#include "base/clock.h"
#include "foundation/coroutine_provider.h"
#include "foundation/ui_system.h"
#include "interfaces/app_messages.h"
#include "interfaces/app_service.h"
#include "interfaces/game_config.h"
#include "interfaces/user_prefs.h"
#include "platform/haptics.h"
#include "shell/app/scene_host.h"
#include "shell/app/timers.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace shell {

// GetTimeSinceStartup() counts from here. Kept outside AppService, which a reload destroys.
struct AppStartTime {
  base::Duration Offset{};
};

// The app as a whole: reloads, sign-out, the back key, and the settings of the device.
class AppService final : public interfaces::IAppService, public base::Owner {
 public:
  static constexpr base::Duration MaxBackgroundTimeSpan = std::chrono::minutes{90};

  void Initialize();

  void ReloadApp() override { Reload().Forget(); }
  void SignOutAndReloadApp() override { SignOutAndReload().Forget(); }
  base::Task<> DeleteAccountAndReloadApp() override;

  std::string GetAppVersion() const override { return buildTimeSettings->AppVersion; }
  // Desktops have no build number.
  std::string GetFullAppVersion() const override { return GetAppVersion(); }
  void MeasureBootTime() override { bootTime = GetTimeSinceStartup(); }
  float BootTime() const override { return bootTime; }
  float GetTimeSinceStartup() const override;

  void InitWithUserPrefs() override;
  bool BatterySaverEnabled() const override { return batterySaverEnabled; }
  void EnableBatterySaver(bool isEnabled) override;
  bool VibrationsEnabled() const override { return vibrationsEnabled; }
  void EnableVibrations(bool isEnabled) override;

  void OpenStorePage() override;
  void RequestQuitGame() override;
  void QuitGame() override { sceneHost->Quit(); }

 private:
  // Stops everything in the old scene, then saves its last settings.
  base::Task<> PrepareReloadApp();
  base::Task<> Reload();
  base::Task<> SignOutAndReload();
  void OnApplicationFocus(const interfaces::AppMessages::OnApplicationFocus& message);
  void OnPhoneBackButtonPressed(const interfaces::AppMessages::PhoneBackButtonPressed& message);
  void Keep(const char* key, bool value);

  base::Duration lastFocusTime{};
  float bootTime = 0;
  bool batterySaverEnabled = false;
  bool vibrationsEnabled = true;
  bool isReloading = false;

  base::Inject<ISceneHost> sceneHost;
  base::Inject<AppStartTime> startTime;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<backend::ITracker> tracker;
  base::Inject<platform::IHaptics> haptics;
  base::Inject<interfaces::IInteractionBlockService> interactionBlockService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::ICoroutineProvider> coroutineProvider;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<TickService> tickService;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<L10N> l10n;
};

}  // namespace shell
