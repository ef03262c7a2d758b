#pragma once

#include "backend/functions/meta_game_functions.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/message_bus.h"
#include "interfaces/app_service.h"
#include "interfaces/sign_in_views.h"
#include "interfaces/support.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

// Popups for players whose account is banned or deleted.
namespace shell {

class AccountBannedPopupPresenter final : public foundation::UiPresenterWith<interfaces::AccountBannedPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override { UserIdText->SetText(UiData->UserId); }
  bool BackButtonPressed() override { return true; }
  void LeaveOutContact();
  void CopyId();
  void ContactSupport();

  engine::Child<GenericButton> ContactSupportButton, CopyAccountIdButton;
  engine::Child<engine::Text> CopyText, UserIdText;
  engine::Child<engine::Node> Panel;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<L10N> l10n;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
  base::Inject<interfaces::HelpshiftSettings> helpshiftSettings;
  BOOST_DESCRIBE_CLASS(AccountBannedPopupPresenter, (), (), (),
                       (ContactSupportButton, CopyAccountIdButton, CopyText, UserIdText, Panel))
};

class AccountDeletedPopupPresenter final : public foundation::UiPresenterWith<interfaces::AccountDeletedPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override { return true; }
  base::Task<> RevokeDeletion();

  engine::Child<GenericButton> RevokeDeletionButton, BeginAnewButton;
  engine::Child<engine::Text> HeaderText, CopyText;
  base::Inject<L10N> l10n;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<interfaces::IAppService> appService;
  BOOST_DESCRIBE_CLASS(AccountDeletedPopupPresenter, (), (), (),
                       (RevokeDeletionButton, BeginAnewButton, HeaderText, CopyText))
};

}  // namespace shell
