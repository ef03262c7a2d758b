#include "games/maumau/screens/game_popups.h"

namespace maumau {

void NominateSuitPopupPresenter::OnLoaded() {
  for (std::size_t suit = 0; suit < SuitButton.size(); ++suit) {
    SuitButton[suit].Clicked.Subscribe(*this, [this, suit] {
      messageBus->Publish(
          MauMauCoreGameMessages::LocalPlayerNominatedSuitAction{{}, static_cast<SimMauMauSuitValue>(suit)});
      // If the service hasn't heard of it, it asks again.
      Close();
    });
  }
}

void MauMauCoreGameActionPopupPresenter::OnSetUiData() {
  TitleText->SetText(UiData->TitleText);
  Sign->SetAction(UiData->GameAction);
}

}  // namespace maumau
