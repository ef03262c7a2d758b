#pragma once

#include "backend/appengine/backend_service.h"
#include "backend/appengine/tracker.h"
#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_service.h"
#include "backend/functions/meta_game_functions.h"
#include "foundation/ui_system.h"
#include "platform/analytics.h"
#include "platform/device_identity.h"
#include "statechart/fsm.h"

namespace interfaces {
struct UiCatalog;
}

namespace shell {

// Logs the player in to the service. If he isn't let in, a popup says why.
class LoginState final : public base::Owner {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args);

 private:
  using Activity = std::shared_ptr<statechart::IFsmDoActivity>;

  // True when the app is signed with a development key, and for the automation.
  bool IsTestPlayer() const;
  base::Task<> Run(Activity activity);
  base::Task<> DoLogin(Activity activity);
  void ShowError(const std::string& text);
  void ShowBanned();
  void ShowDeleted(bool restorePossible);

  statechart::IFsmEvent* loginErrorEvent = nullptr;
  statechart::IFsmEvent* loginBannedEvent = nullptr;
  statechart::IFsmEvent* loginDeletedEvent = nullptr;
  statechart::IFsmEvent* loginBlockedEvent = nullptr;

  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<backend::IBackendService> backendService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::ITracker> tracker;
  base::Inject<platform::IAnalytics> analytics;
  base::Inject<platform::IDeviceIdentity> deviceIdentity;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::OptionalInject<interfaces::IDemoLoopRunner> demoLoopRunner;
};

}  // namespace shell
