#pragma once

#include <string>
#include <vector>

#include "base/record.h"
#include "interfaces/audio.h"
#include "interfaces/ui_catalog_view.h"
#include "match/cards/card_location.h"
#include "rules/skat/values.h"

namespace skat {

// The names of the card designs.
struct SkatDeckNames {
  static constexpr const char* Classic = "Classic";
  static constexpr const char* Modern = "Modern";
  static constexpr const char* Bavarian = "Bavarian";
  static constexpr const char* BavarianVintage = "BavarianVintage";

  // Translates the names that earlier versions of the app saved.
  static std::string MigrateCardName(const std::string& old);
};

// The views that only Skat has.
struct SkatUiCatalog {
  using View = interfaces::UiCatalogView;
  View ConfirmCoreGamePopup{"ConfirmCoreGamePopup"};
  View ConfirmWithTextCoreGamePopup{"ConfirmWithTextCoreGamePopup"};
  View ConfirmFullCoreGamePopup{"ConfirmFullCoreGamePopup"};
  View PickUpSkatPopup{"PickUpSkatPopup"};
  View RamschStartPopup{"RamschStartPopup"};
  View RoundResultPopup{"RoundResultPopup"};
  View FinalScorePopup{"FinalScorePopup"};
  View CentSkatTableSelectionPopup{"CentSkatTableSelectionPopup"};
  View CardStyleSelectionPopup{"CardStyleSelectionPopup"};
  View CentSkatUnlockOnboardingPopup{"CentSkatUnlockOnboardingPopup"};
};

struct SkatAudioCatalog : match::CardAudioCatalog {
  Clip TrickWon{"TrickWon"}, Shuffle{"Shuffle"}, SpeechBubbleDefault{"SpeechBubbleDefault"}, BiddingPass{"BiddingPass"},
      BiddingAsk{"BiddingAsk"}, BiddingAccept{"BiddingAccept"}, AnnounceGame{"AnnounceGame"},
      RoundWonSpecial{"RoundWonSpecial"};
  Clip CardToTrick{"CardToTrick", {"CardToTrick1", "CardToTrick2", "CardToTrick3", "CardToTrick4"}};
};

// The text keys for the names of games. What a suit is called depends on the deck in use.
struct SkatLocaKeyHelper {
  using GameType = SimSkatAnnounceGameTypeAction;
  using Multiplier = SimSkatAnnounceMultiplierAction;

  static std::string GetSkatPlayerPositionKey(const std::string& position) { return "SkatPlayerPosition." + position; }
  static std::string GetAnnounceGameTypeActionKey(GameType gameType, const std::string& deckPrefix) {
    return "AnnounceGameTypeAction." + base::NameOf(gameType) + "." + deckPrefix;
  }
  static std::string GetAnnounceMultiplierTerm(Multiplier multiplier) {
    return "SkatMultiplier." + base::NameOf(multiplier);
  }
  // Empty if `gameType` is not a game.
  static std::string GetAnnounceGameKey(GameType gameType, const std::string& deckPrefix);
};

}  // namespace skat
