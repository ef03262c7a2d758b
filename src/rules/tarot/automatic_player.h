#pragma once

#include "rules/tarot/state.h"

namespace tarot {

// What a player of the machine decides. He knows his own hand, the tricks, and what was said and shown.
rules::SimAction ChooseAction(const SimTarotState& state);

// Deals, goes on, or lets a player of the machine decide.
void PlayStep(SimTarotState& state, rules::CoreGameRandom& random);

}  // namespace tarot
