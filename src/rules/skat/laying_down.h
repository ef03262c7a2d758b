#pragma once

#include "rules/skat/card_set.h"

namespace skat {

// The cards that a player would first lay down from this hand, by rules of thumb. Cards are numbers.
CardSet CardsToLayDown(CardSet hand, SimSkatAnnounceGameTypeAction game, int count = NumCardsInSkat);

}  // namespace skat
