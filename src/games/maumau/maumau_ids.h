#pragma once

#include "interfaces/ui_catalog_view.h"
#include "match/cards/card_location.h"

namespace maumau {

// The views that only Mau Mau has.
struct MauMauUiCatalog {
  using View = interfaces::UiCatalogView;
  View NominateSuitPopup{"NominateSuitPopup"};
  View RoundPlayedOutPopup{"RoundPlayedOutPopup"};
  View RoundResultPopup{"RoundResultPopup"};
  View CoreGameActionPopup{"CoreGameActionPopup"};
  View CoreGameRulesOnboardingPopup{"CoreGameRulesOnboardingPopup"};
};

struct MauMauAudioCatalog : match::CardAudioCatalog {
  Clip Shuffle{"Shuffle"}, CallMau{"CallMau"}, DrawCardsNotification{"DrawCardsNotification"},
      SelectColor{"SelectColor"}, ActionDrawTwo{"ActionDrawTwo"}, ActionSkipTurn{"ActionSkipTurn"},
      ActionReverseDirection{"ActionReverseDirection"};
  Clip CardToDiscardLocation{
      "CardToDiscardLocation",
      {"CardToDiscardLocation1", "CardToDiscardLocation2", "CardToDiscardLocation3", "CardToDiscardLocation4"}};
};

}  // namespace maumau
