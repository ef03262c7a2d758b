#pragma once

#include "rules/romme/round.h"

namespace romme {

// All players lay cards down as soon as they can. Good ones also free jokers and keep what can still become a meld;
// easy ones only get rid of points.
enum class Skill { Easy, Good };

// The next move of a machine player, who knows his own hand and what everybody has seen.
Move ChooseMove(const Round& round, Skill skill = Skill::Good);
// The discard that ends the turn.
Move ChooseDiscard(const Round& round, Skill skill = Skill::Good);

}  // namespace romme
