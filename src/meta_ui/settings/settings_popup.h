#pragma once

#include "backend/appengine/backend_service.h"
#include "backend/appengine/tracker.h"
#include "backend/firebase/firebase_service.h"
#include "foundation/ui_system.h"
#include "interfaces/account_linking.h"
#include "interfaces/ads.h"
#include "interfaces/app_service.h"
#include "interfaces/game_config.h"
#include "interfaces/player_profile.h"
#include "interfaces/support.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// All that the player can set, his account, and the legal pages. Toggles have widgets of their own.
class SettingsPopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  bool BackButtonPressed() override;

  void ShowPages();
  void BalanceColumns();
  void AskToDeleteAccount();
  void CopyAccountId();
  void ShowLinkedAccounts();
  std::string DescribeVersion() const;

  engine::Child<shell::GenericButton> CloseButton, ConditionsButton, PrivacyButton, ImprintButton, DeleteAccountButton,
      AdConsentButton, CopyAccountIdButton, GooglePlayButton, SignInWithAppleButton, SignInWithFacebookButton;
  engine::Children<engine::Node> PageRow;
  engine::Child<engine::Node> Panel, SettingRows, SecondColumn, AccountRows;
  engine::Child<engine::Text> UserIdText, VersionText;
  // The signs of accounts that are linked already.
  engine::Child<engine::Node> GooglePlayLinked, AppleLinked, FacebookLinked;

  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::IBackendService> backendService;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
  base::Inject<interfaces::OperatorPages> operatorPages;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IAccountLinkingService> accountLinkingService;
  base::Inject<interfaces::IAdMobIntegrationService> adMobIntegrationService;
  base::Inject<interfaces::AdMobIntegrationSettings> adMobIntegrationSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(SettingsPopupPresenter, (foundation::UiPresenter), (), (),
                       (CloseButton, ConditionsButton, PrivacyButton, ImprintButton, DeleteAccountButton,
                        AdConsentButton, CopyAccountIdButton, GooglePlayButton, SignInWithAppleButton,
                        SignInWithFacebookButton, PageRow, Panel, SettingRows, SecondColumn, AccountRows, UserIdText,
                        VersionText, GooglePlayLinked, AppleLinked, FacebookLinked))
};

}  // namespace meta_ui
