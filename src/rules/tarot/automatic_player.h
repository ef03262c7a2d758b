#pragma once

#include "rules/tarot/state.h"

namespace tarot {

// The decision of a machine player, who knows his own hand, the tricks, and what was said and shown.
rules::SimAction ChooseAction(const SimTarotState& state);

// Deals, continues, or lets a machine player decide.
void PlayStep(SimTarotState& state, rules::CoreGameRandom& random);

}  // namespace tarot
