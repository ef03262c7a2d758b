#pragma once

#include "backend/appengine/tracker.h"
#include "backend/config/config_service.h"
#include "backend/firebase/firebase_service.h"
#include "backend/integrations/adjust_service.h"
#include "backend/integrations/facebook_service.h"
#include "backend/integrations/notification_service.h"
#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"
#include "interfaces/ads.h"
#include "interfaces/age_verification.h"
#include "interfaces/app_service.h"
#include "interfaces/audio.h"
#include "interfaces/card_sprites.h"
#include "interfaces/demo_loop_runner.h"
#include "interfaces/inventory.h"
#include "interfaces/localization.h"
#include "interfaces/notification_badges.h"
#include "interfaces/offers.h"
#include "interfaces/player_profile.h"
#include "interfaces/shop.h"
#include "interfaces/support.h"
#include "interfaces/user_prefs.h"
#include "shell/app/timers.h"
#include "shell/start/authentication_state.h"
#include "shell/start/launcher_loading_screen.h"
#include "shell/start/login_state.h"

namespace interfaces {
struct UiCatalog;
}

namespace shell {

// Every step from the first frame to the finished lobby. Signing in, loading the views and connecting the shop run in
// parallel; so do seven more steps after the login.
class BootState final : public base::Owner {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args);

 private:
  using Editor = statechart::IFsmEditor;
  void AddLoginStates(Editor& editor, statechart::IFsmStateEditor& login, statechart::IFsmVertexEditor& loggedIn);

  base::Routine InitLoadingScreen();
  base::Task<> InitLoca();
  base::Task<> InitFirebase();
  base::Task<> RequestTrackingConsent();
  base::Task<> RequestPushNotificationConsent();
  base::Task<> LoadAssets();
  base::Task<> LoadRemoteUserPrefs();
  base::Task<> UpdateConfig();
  base::Task<> LoadOffers();
  base::Task<> AddBaseDocumentListeners();
  base::Task<> ShowAgeCheck();
  void LogIntoHelpshift();
  void CompleteBoot();

  base::Inject<AuthenticationState> authenticationState;
  base::Inject<LoginState> loginState;
  base::Inject<ILauncherLoadingScreen> launcherLoadingScreen;
  base::Inject<engine::ViewLoader> viewFiles;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::ConfigService> configService;
  base::Inject<backend::ITracker> tracker;
  base::Inject<backend::IFacebookService> facebookService;
  base::Inject<backend::IAdjustService> adjustService;
  base::Inject<backend::INotificationService> notificationService;
  base::Inject<interfaces::IAdMobIntegrationService> adMobIntegrationService;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
  base::Inject<interfaces::IAgeVerificationService> ageVerificationService;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::IShopService> shopService;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<TickService> tickService;
  base::Inject<interfaces::INotificationBadgeHandler> notificationBadgeHandler;
  base::Inject<interfaces::IAudioService> audioService;
  base::OptionalInject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::ILocalizationService> localizationService;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  base::OptionalInject<interfaces::IDemoLoopRunner> demoLoopRunner;
};

}  // namespace shell
