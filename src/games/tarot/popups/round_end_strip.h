#pragma once

#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "shell/widgets/buttons.h"

namespace tarot {

// Shows the state of a round that the table plays by itself, with a button to the lobby, since there is nothing left to
// lose. Not a popup: each step would close it.
class RoundEndStripPresenter final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;

  engine::Child<engine::Text> StatusText;
  engine::Child<shell::GenericButton> LobbyButton;
  BOOST_DESCRIBE_CLASS(RoundEndStripPresenter, (foundation::UiChildPresenter), (), (), (StatusText, LobbyButton))

  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace tarot
