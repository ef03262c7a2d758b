#pragma once

#include "engine/widgets/button.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "games/maumau/model/maumau_popup_data.h"
#include "games/maumau/screens/seat_marks.h"

namespace maumau {

// Asks which suit the player wishes. One button for each suit, in the order of their numbers.
class NominateSuitPopupPresenter final : public foundation::UiPresenterWith<NominateSuitPopupUiData> {
  void OnLoaded() override;

  engine::Children<engine::Button> SuitButton;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(NominateSuitPopupPresenter, (), (), (), (SuitButton))
};

// What a card has done to the player, or what somebody else has wished.
class MauMauCoreGameActionPopupPresenter final : public foundation::UiPresenterWith<MauMauCoreGameActionPopupUiData> {
  void OnSetUiData() override;

  engine::Child<engine::Text> TitleText;
  engine::Child<GameActionSign> Sign;
  BOOST_DESCRIBE_CLASS(MauMauCoreGameActionPopupPresenter, (), (), (), (TitleText, Sign))
};

}  // namespace maumau
