#pragma once

#include "rules/romme/round.h"

namespace romme {

// Good players lay down at once, keep what can still become a meld, and free jokers; easy ones only get rid of points.
enum class Skill { Easy, Good };

// The next thing that a player of the machine does. He knows his own hand and what everybody has seen.
Move ChooseMove(const Round& round, Skill skill = Skill::Good);
// To end the turn with.
Move ChooseDiscard(const Round& round, Skill skill = Skill::Good);

}  // namespace romme
