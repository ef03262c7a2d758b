#pragma once

#include <string>

#include "interfaces/ui_catalog.h"

namespace tarot {

// The views that only Tarot has.
struct TarotUiCatalog {
  using View = interfaces::UiCatalog::View;

  // A piece that the table makes as often as it needs it.
  std::string CardViewPrefab = "TarotCard";

  View BiddingPopup{"BiddingPopup"};
  View CallKingPopup{"CallKingPopup"};
};

struct TarotDeckNames {
  static constexpr const char* Classic = "Classic";
};

}  // namespace tarot
