#pragma once

#include <functional>
#include <optional>
#include <string>

#include "backend/appengine/tracker.h"
#include "base/container.h"
#include "engine/pointer.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/error_reload_popup.h"
#include "foundation/ui_presenter.h"
#include "interfaces/app_service.h"
#include "interfaces/game_config.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace shell {

struct AlertPopupUiData : foundation::IUiData {
  std::string HeaderText;
  std::string MessageText;
  std::function<void()> OkAction;
  // Empty: "Generic.Ok".
  std::string ButtonText;
};

struct ConfirmPopupUiData : foundation::IUiData {
  std::string HeaderText;
  std::string MessageText;
  std::function<void()> ConfirmAction;
  std::function<void()> CancelAction;
  std::string ConfirmButtonText;
  std::string CancelButtonText;
  bool CloseOnBackButton = false;
  // "Yes" can't be undone, and the popup warns of it.
  bool IsDangerous = false;
  // A purchase can't be undone either, but needs no warning.
  bool CostsMoney = false;
  // "No" can't be undone, and the question comes by itself.
  bool IsNoFinal = false;
};

// Tells the player something and waits until he has read it.
class AlertPopupPresenter final : public foundation::UiPresenterWith<AlertPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;
  void Finish();

  engine::Child<engine::Text> HeaderText, MessageText;
  engine::Child<GenericButton> OkButton;
  base::Inject<L10N> l10n;
  BOOST_DESCRIBE_CLASS(AlertPopupPresenter, (), (), (), (HeaderText, MessageText, OkButton))
};

// Asks a question with two answers. When "Yes" can't be undone, it is deaf to the tap that has asked, if that comes
// twice. When "No" can't, it is deaf until the player can have read the question. The answers never change sides, since
// players press "No" where it was the last time.
class ConfirmPopupPresenter final : public foundation::UiPresenterWith<ConfirmPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;
  void WarnOfDanger(bool isDangerous);
  void Confirm();
  void Cancel();
  void Finish(std::function<void()> ConfirmPopupUiData::* answer);

  engine::OptionalChild<engine::Text> HeaderText, MessageText;
  engine::Child<GenericButton> ConfirmButton, CancelButton;
  base::Inject<L10N> l10n;
  base::Inject<engine::Pointer> pointer;
  engine::Vec2 askingPress;
  bool isUnread = false;
  BOOST_DESCRIBE_CLASS(ConfirmPopupPresenter, (), (), (), (HeaderText, MessageText, ConfirmButton, CancelButton))
};

// Why the app has to restart, the vaguest reason first: a more specific one often causes it, and explains more.
enum class ReloadReason { Failure, NoConnection, NoService, DamagedProgress };

// The popup's ErrorText when there is no service to play on.
inline constexpr const char* ServiceCantStart = "The service can't be started";

// Something went wrong for good: the player can only restart the app.
class ErrorReloadPopupPresenter final : public foundation::UiPresenterWith<foundation::ErrorReloadPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override { reason = {}; }
  bool BackButtonPressed() override { return true; }

  // The most specific reason so far: a lost connection soon makes other things fail, too, which would hide the cause.
  ReloadReason reason{};
  engine::Child<engine::Text> HeaderText, ErrorText;
  engine::Child<GenericButton> ReloadButton;
  engine::OptionalChild<engine::Node> NoConnectionPicture, ErrorPicture;
  base::Inject<L10N> l10n;
  base::Inject<interfaces::IAppService> appService;
  BOOST_DESCRIBE_CLASS(ErrorReloadPopupPresenter, (), (), (),
                       (HeaderText, ErrorText, ReloadButton, NoConnectionPicture, ErrorPicture))
};

// The service needs a newer version of the app.
class OutdatedClientPopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  // The service hears of this only if the player is already signed in.
  void OnBeforeOpen() override { tracker->EnterScreen(GetUiViewDefinition()->UiViewName, ""); }
  bool BackButtonPressed() override { return true; }

  engine::Child<engine::Node> Panel;
  engine::Child<GenericButton> OkButton;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(OutdatedClientPopupPresenter, (), (), (), (Panel, OkButton))
};

// The back key reached no view: does the player want to leave the app?
class QuitGamePopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  bool BackButtonPressed() override;

  engine::Child<GenericButton> ConfirmButton, CancelButton;
  base::Inject<interfaces::IAppService> appService;
  BOOST_DESCRIBE_CLASS(QuitGamePopupPresenter, (), (), (), (ConfirmButton, CancelButton))
};

}  // namespace shell
