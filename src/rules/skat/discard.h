#pragma once

#include "rules/skat/card_set.h"

namespace skat {

// The cards that a player would first discard from this hand, by rules of thumb. Cards are numbers.
CardSet CardsToDiscard(CardSet hand, SimSkatAnnounceGameTypeAction game, int count = NumCardsInSkat);

}  // namespace skat
