#pragma once

#include <string>

#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_service.h"
#include "backend/integrations/facebook_service.h"
#include "base/container.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "foundation/ui_system.h"
#include "interfaces/app_service.h"
#include "interfaces/player_profile.h"
#include "interfaces/sign_in_views.h"
#include "shell/widgets/buttons.h"

namespace interfaces {
struct UiCatalog;
}

namespace shell {

// Covers the app while it starts. Shows support who is playing, and with which version.
class LoadingScreenPresenter final : public foundation::UiPresenter {
  void OnBeforeOpen() override;
  void ShowIds();

  engine::Child<engine::Text> VersionText, UserIdText;
  std::string firebaseId;
  std::string platformUserId;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(LoadingScreenPresenter, (), (), (), (VersionText, UserIdText))
};

// Lets a new player choose how to sign in; the flow that opened it does the rest.
class AuthenticationScreenPresenter final : public foundation::UiPresenterWith<interfaces::AuthenticationScreenUiData> {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void SignIn(statechart::IFsmEvent* interfaces::AuthenticationScreenUiData::* event);

  engine::Child<GenericButton> GuestButton, GooglePlayButton, SignInWithAppleButton, ConnectWithFacebookButton;
  engine::Child<engine::Text> AccountText, VersionText;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(AuthenticationScreenPresenter, (), (), (),
                       (GuestButton, GooglePlayButton, SignInWithAppleButton, ConnectWithFacebookButton, AccountText,
                        VersionText))
};

// These three hide the button of an outside account that the app doesn't offer.
class ConnectWithGooglePlayButton final : public foundation::UiChildPresenter {
  void OnLoaded() override { GetNode().SetActive(buildTimeSettings->GooglePlayServicesEnabled); }
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
};

class SignWithAppleButton final : public foundation::UiChildPresenter {
  void OnLoaded() override { GetNode().SetActive(buildTimeSettings->SignInWithAppleEnabled); }
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
};

class LoginWithFacebookButton final : public foundation::UiChildPresenter {
  void OnLoaded() override {
    const bool isEnabled = featureFlagsService->IsOn(backend::BaseFeatureFlags::FacebookEnabled);
    GetNode().SetActive(isEnabled && !settings->AppId.empty());
  }
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::FacebookIntegrationSettings> settings;
};

}  // namespace shell
