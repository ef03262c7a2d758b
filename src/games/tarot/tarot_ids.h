#pragma once

#include <string>

#include "interfaces/audio.h"
#include "interfaces/ui_catalog_view.h"

namespace tarot {

// The views that only Tarot has.
struct TarotUiCatalog {
  using View = interfaces::UiCatalogView;

  // The view that the table builds for each card.
  std::string CardViewPrefab = "TarotCard";

  View BiddingPopup{"BiddingPopup"};
  View CallKingPopup{"CallKingPopup"};
};

struct TarotAudioCatalog {
  using Clip = interfaces::AudioClipDefinition;

  Clip PlaceCard{"PlaceCard", {"PlaceCard1", "PlaceCard2", "PlaceCard3", "PlaceCard4"}};
  Clip CardToTrick{"CardToTrick", {"CardToTrick1", "CardToTrick2", "CardToTrick3", "CardToTrick4"}};
  Clip TrickWon{"TrickWon"};
  Clip BiddingAsk{"BiddingAsk"}, BiddingPass{"BiddingPass"}, AnnounceGame{"AnnounceGame"};
};

struct TarotDeckNames {
  static constexpr const char* Classic = "Classic";
};

}  // namespace tarot
