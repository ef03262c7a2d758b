#pragma once

#include <boost/describe.hpp>
#include <string>

#include "rules/maumau/values.h"

namespace maumau {

// What a card or a rule does to the players, as the table shows it.
enum class MauMauGameAction {
  NoAction = -1,
  SkipTurn = 0,
  ReverseDirectionClockwise = 1,
  ReverseDirectionCounterClockwise = 2,
  DrawTwoCards = 3,
  DrawFourCards = 4,
  DrawSixCards = 5,
  DrawEightCards = 6,
  NominatedSuitDiamonds = 7,
  NominatedSuitHearts = 8,
  NominatedSuitSpades = 9,
  NominatedSuitClubs = 10,
  ForgotAnnounceLastCard = 11
};
BOOST_DESCRIBE_ENUM(MauMauGameAction, NoAction, SkipTurn, ReverseDirectionClockwise, ReverseDirectionCounterClockwise,
                    DrawTwoCards, DrawFourCards, DrawSixCards, DrawEightCards, NominatedSuitDiamonds,
                    NominatedSuitHearts, NominatedSuitSpades, NominatedSuitClubs, ForgotAnnounceLastCard)

struct MauMauGameActionHelper {
  static MauMauGameAction GetGameActionBySuitValue(SimMauMauSuitValue suit);
  static SimMauMauSuitValue GetSuitValueByGameAction(MauMauGameAction action);
  static bool IsNominatedSuitAction(MauMauGameAction action);
  // For 2, 4, 6 or 8 cards at once; there is no sign for other amounts.
  static MauMauGameAction GetGameActionByCardsToDrawAmount(int amount);
  // A wished suit has none: its look depends on the deck.
  static std::string GetIconByGameAction(MauMauGameAction action);
};

// Both throw for a value that has no text.
struct MauMauLocaKeyHelper {
  static std::string GetLocalizedSuitKey(SimMauMauSuitValue value);
  static std::string GetLocalizedGameActionTitleKey(MauMauGameAction gameAction);
};

}  // namespace maumau
