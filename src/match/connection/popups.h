#pragma once

#include <functional>

#include "base/container.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "match/connection/cost_of_leaving.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

// What the player sees when he and the match lose each other.
namespace match {

struct CoreGameConnectionPopupUiData : foundation::IUiData {
  std::function<void()> PressedReloadAction;
  // Seconds until the connection counts as lost.
  float ReconnectTimeout = 0;
};

struct CoreGameInactivePopupUiData : foundation::IUiData {
  std::function<void()> PressedContinueAction;
  // Says what he is about to lose.
  shared::Ticket Ticket;
};

struct CoreGameKickedOutPopupUiData : foundation::IUiData {
  std::function<void()> PressedBackToLobbyAction;
  std::function<void()> PressedRematchAction;
  // Says what he has lost, and whether there is another match.
  shared::Ticket Ticket;
};

// Says that the connection is being restored, and later that it is lost. The player can restart the app at any time.
class CoreGameConnectionPopupPresenter final : public foundation::UiPresenterWith<CoreGameConnectionPopupUiData> {
  bool BackButtonPressed() override { return true; }
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnReloadButton();
  void ShowTimeout(bool isOver);

  engine::Child<shell::ActivatableButton> ReloadButton;
  engine::Child<engine::Node> ReconnectingContainer, ReconnectTimeoutContainer;
  BOOST_DESCRIBE_CLASS(CoreGameConnectionPopupPresenter, (), (), (),
                       (ReloadButton, ReconnectingContainer, ReconnectTimeoutContainer))
};

// Asks a player who has let his time run out whether he is still there.
class CoreGameInactivePopupPresenter final : public foundation::UiPresenterWith<CoreGameInactivePopupUiData> {
  bool BackButtonPressed() override { return true; }
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnIamBackButton();
  void ShowWaiting(bool isWaiting);

  engine::Child<shell::ActivatableButton> IamBackButton;
  engine::Child<engine::Text> IamBackStatusText;
  engine::Child<engine::Node> AskingPicture, WaitingPicture;
  base::Inject<shell::L10N> l10n;
  base::Inject<CostOfLeaving> costOfLeaving;
  BOOST_DESCRIBE_CLASS(CoreGameInactivePopupPresenter, (), (), (),
                       (IamBackButton, IamBackStatusText, AskingPicture, WaitingPicture))
};

// Tells the player that an agent has taken over for him. He can choose only once: the first tap hides the buttons.
class CoreGameKickedOutPopupPresenter final : public foundation::UiPresenterWith<CoreGameKickedOutPopupUiData> {
  bool BackButtonPressed() override;
  void OnLoaded() override;
  void OnSetUiData() override;
  void Choose(std::function<void()> CoreGameKickedOutPopupUiData::* action);
  void ShowButtons(bool areShown);

  engine::Child<shell::GenericButton> BackToLobbyButton, RematchButton;
  // The only button when there is no other match.
  engine::Child<shell::GenericButton> ContinueButton;
  engine::Child<engine::Text> MessageText;
  engine::Child<engine::Node> Waiting;
  base::Inject<CostOfLeaving> costOfLeaving;
  BOOST_DESCRIBE_CLASS(CoreGameKickedOutPopupPresenter, (), (), (),
                       (BackToLobbyButton, RematchButton, ContinueButton, MessageText, Waiting))
};

}  // namespace match
