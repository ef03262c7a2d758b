#pragma once

#include "foundation/ui_presenter.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "shell/widgets/buttons.h"

namespace skat {

// Asks for the two cards that a player passes on in Ramsch. It is part of the table: he can still move his cards.
class DiscardSkatPopupPresenter final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnClosed() override { Hide(); }

  void Show(const DiscardSkatPopupUiData& data);
  void Hide();
  void ValidateInputs(const SkatLocalModel& model);
  void RefreshTimeToClose();
  void OnDiscardButton();

  engine::Child<shell::GenericButton> DiscardButton;
  engine::Child<engine::Text> HeaderText, MessageText;
  BOOST_DESCRIBE_CLASS(DiscardSkatPopupPresenter, (foundation::UiChildPresenter), (), (),
                       (DiscardButton, HeaderText, MessageText))

  foundation::OpenViewWork whileShown{*this};
  DiscardSkatPopupUiData uiData;
  base::TimePoint closingTime = base::NoTime;
  bool hasMovedCard = false;
  // False at first: the button appears under the finger that took the skat, which may tap a second time.
  bool hasSeenSkat = false;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace skat
