#pragma once

#include "engine/widgets/button.h"
#include "games/maumau/model/maumau_popup_data.h"
#include "games/maumau/screens/seat_marks.h"
#include "match/screen/options_menu.h"
#include "match/widgets/card_look_cycle_widget.h"

namespace maumau {

// Which suit does the player wish? One button each, in the order of their numbers.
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

// The menu of a match; the cards may change their look in the middle of it.
class MauMauCoreGameOptionsMenuPresenter final : public match::CoreGameOptionsMenuPresenter {
  void OnSetUiData() override;

  engine::Child<match::CardLookCycleWidget> CardLookCycleWidget;
  BOOST_DESCRIBE_CLASS(MauMauCoreGameOptionsMenuPresenter, (match::CoreGameOptionsMenuPresenter), (), (),
                       (CardLookCycleWidget))
};

}  // namespace maumau
