#pragma once

#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "shell/widgets/buttons.h"

namespace tarot {

// Says on the table how the round goes that plays itself, and leads to the lobby, for there is nothing left to lose. No
// popup: each step would close that.
class RoundEndStripPresenter final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;

  engine::Child<engine::Text> StatusText;
  engine::Child<shell::GenericButton> LobbyButton;
  BOOST_DESCRIBE_CLASS(RoundEndStripPresenter, (foundation::UiChildPresenter), (), (), (StatusText, LobbyButton))

  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace tarot
