#pragma once

#include <functional>
#include <optional>
#include <string>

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
  // "Generic.Ok" where there is none.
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
  // What is confirmed can't be undone.
  bool IsDangerous = false;
  // Nor can this, but there is nothing to warn of.
  bool CostsMoney = false;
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

// Asks a question that has two answers. When "Yes" can't be undone, "No" lies on the side where the player has asked:
// there he may click twice, however slowly.
class ConfirmPopupPresenter final : public foundation::UiPresenterWith<ConfirmPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;
  void WarnOfDanger(bool isDangerous);
  void PlaceButtons();
  void Finish(std::function<void()> ConfirmPopupUiData::* answer);

  engine::OptionalChild<engine::Text> HeaderText, MessageText;
  engine::Child<GenericButton> ConfirmButton, CancelButton;
  bool isSwapped = false;
  base::Inject<L10N> l10n;
  base::Inject<engine::Pointer> pointer;
  BOOST_DESCRIBE_CLASS(ConfirmPopupPresenter, (), (), (), (HeaderText, MessageText, ConfirmButton, CancelButton))
};

// Why the app has to begin anew. The first ones often follow from the last, which then explain more.
enum class ReloadReason { Failure, NoConnection, NoService, DamagedProgress };

// The popup's ErrorText when there is nobody to play with.
inline constexpr const char* ServiceCantStart = "The service can't be started";

// Something went wrong for good; the only way on is a new start.
class ErrorReloadPopupPresenter final : public foundation::UiPresenterWith<foundation::ErrorReloadPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override { reason = {}; }
  bool BackButtonPressed() override { return true; }

  // A lost connection soon makes other things fail too; the player still reads what he can do something about.
  ReloadReason reason{};
  engine::Child<engine::Text> HeaderText, ErrorText;
  engine::Child<GenericButton> ReloadButton;
  engine::OptionalChild<engine::Node> NoConnectionPicture, ErrorPicture;
  base::Inject<L10N> l10n;
  base::Inject<interfaces::IAppService> appService;
  BOOST_DESCRIBE_CLASS(ErrorReloadPopupPresenter, (), (), (),
                       (HeaderText, ErrorText, ReloadButton, NoConnectionPicture, ErrorPicture))
};

// The service speaks only to a newer app.
class OutdatedClientPopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  bool BackButtonPressed() override { return true; }

  engine::Child<engine::Node> Panel;
  engine::Child<GenericButton> OkButton;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<interfaces::GameConfig> gameConfig;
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
