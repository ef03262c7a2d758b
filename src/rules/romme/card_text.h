#pragma once

#include <string>
#include <string_view>

#include "rules/romme/cards.h"

// Hands as people type them: "5H TS JO ??" are a five of hearts, a ten of spades, a joker and a hidden card.
namespace romme {

// Gives the cards ids from `firstId` on. Throws on anything that is not a card.
RommeCards ParseCards(std::string_view text, int firstId = 1);
std::string ToText(const RommeCards& cards);

}  // namespace romme
