#pragma once

#include "backend/appengine/tracker.h"
#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/functions/meta_game_functions.h"
#include "foundation/ui_system.h"
#include "interfaces/game_config.h"
#include "platform/device_identity.h"
#include "statechart/fsm.h"

namespace interfaces {
struct UiCatalog;
}

namespace shell {

// When a player has to choose how to sign in.
struct BootSettings {
  bool ShowAuthenticationScreenForNewUsers = true;
  bool ShowAuthenticationScreenForAnonymousUser = false;
};

// Finds out who plays: the user of the last session, or whoever the player signs in as.
class AuthenticationState final : public base::Owner {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args);

 private:
  using SignIn = base::Task<backend::AuthResponseResult> (backend::IFirebaseService::*)();

  base::Routine ShowAuthenticationScreen();
  void HideAuthenticationScreen();
  base::Task<> AuthenticateAsGuest();
  base::Task<> AuthenticateWith(SignIn signIn, std::shared_ptr<statechart::IFsmDoActivity> activity);
  void CompleteAuthentication();

  statechart::IFsmEvent* signInAsGuestEvent = nullptr;
  statechart::IFsmEvent* signInWithGooglePlayEvent = nullptr;
  statechart::IFsmEvent* signInWithAppleEvent = nullptr;
  statechart::IFsmEvent* signInWithFacebookEvent = nullptr;
  statechart::IFsmEvent* failureEvent = nullptr;

  base::Inject<BootSettings> bootSettings;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::ITracker> tracker;
  base::Inject<platform::IDeviceIdentity> deviceIdentity;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace shell
