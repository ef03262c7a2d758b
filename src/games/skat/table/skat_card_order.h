#pragma once

#include <vector>

#include "match/cards/card_view.h"
#include "rules/skat/values.h"

namespace skat {

// Sorts a hand as players hold it for a game: the trumps first, then suit by suit, each from the top. Without a game
// the Jacks lead.
void SortCards(std::vector<match::CardView*>& cards, SimSkatAnnounceGameTypeAction announcedGameType);

}  // namespace skat
