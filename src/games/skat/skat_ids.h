#pragma once

#include <string>
#include <vector>

#include "interfaces/audio.h"
#include "interfaces/ui_catalog.h"

namespace skat {

struct SkatRuleSets {
  static constexpr const char* Pub = "skat-kneipe";
  static constexpr const char* Tournament = "skat-turnier";
};

// The pictures on the cards.
struct SkatDeckNames {
  static constexpr const char* Classic = "Classic";
  static constexpr const char* Modern = "Modern";
  static constexpr const char* Bavarian = "Bavarian";
  static constexpr const char* BavarianVintage = "BavarianVintage";

  // Earlier versions of the app kept other names.
  static std::string MigrateCardName(const std::string& old);
};

// The views that only Skat has.
struct SkatUiCatalog {
  using View = interfaces::UiCatalog::View;
  View ConfirmCoreGamePopup{"ConfirmCoreGamePopup"};
  View ConfirmWithTextCoreGamePopup{"ConfirmWithTextCoreGamePopup"};
  View ConfirmFullCoreGamePopup{"ConfirmFullCoreGamePopup"};
  View RamschStartPopup{"RamschStartPopup"};
  View RoundResultPopup{"RoundResultPopup"};
  View FinalScorePopup{"FinalScorePopup"};
  View CentSkatTableSelectionPopup{"CentSkatTableSelectionPopup"};
  View CardStyleSelectionPopup{"CardStyleSelectionPopup"};
  View CentSkatUnlockOnboardingPopup{"CentSkatUnlockOnboardingPopup"};
};

struct SkatAudioCatalog {
  using Clip = interfaces::AudioClipDefinition;
  Clip TrickWon{"TrickWon"}, Shuffle{"Shuffle"}, SpeechBubbleDefault{"SpeechBubbleDefault"}, BiddingPass{"BiddingPass"},
      BiddingAsk{"BiddingAsk"}, BiddingAccept{"BiddingAccept"}, AnnounceGame{"AnnounceGame"},
      RoundWonSpecial{"RoundWonSpecial"};
  Clip CardSelected{"CardSelected", {"CardSelected1", "CardSelected2", "CardSelected3"}},
      CardToTrick{"CardToTrick", {"CardToTrick1", "CardToTrick2", "CardToTrick3"}},
      CardPickUp{"CardPickUp", {"CardPickUp1", "CardPickUp2", "CardPickUp3"}},
      CardThrowOut{"CardThrowOut", {"CardThrowOut1", "CardThrowOut2", "CardThrowOut3"}};
};

}  // namespace skat
