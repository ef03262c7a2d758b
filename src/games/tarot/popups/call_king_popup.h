#pragma once

#include "games/tarot/model/popup_data.h"
#include "games/tarot/table/tarot_card_view.h"
#include "match/widgets/card_widget.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/timer_texts.h"

namespace tarot {

// Asks the taker which king he calls, and shows one card of each suit to choose from.
class CallKingPopupPresenter final : public foundation::UiPresenterWith<CallKingPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  void Call(TarotSuit suit);

  // In the order of the suits.
  engine::Children<shell::GenericButton> CallKingButton;
  engine::Children<match::CardWidget> CallKingCard;
  engine::Child<shell::TimeOutTextWidget> TimeOutTextWidget;
  BOOST_DESCRIBE_CLASS(CallKingPopupPresenter, (), (), (), (CallKingButton, CallKingCard, TimeOutTextWidget))

  base::Inject<TarotCardViewFactory> cardViewFactory;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace tarot
