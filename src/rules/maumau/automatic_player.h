#pragma once

#include "rules/maumau/state.h"

namespace maumau {

// Decides for a seat without a human: announces in time, plays any card that fits and wishes for the suit it holds most
// of. Draws only when it must.
rules::SimAction ChooseAction(const SimMauMauState& state, rules::CoreGameRandom& random);

// The same with a plan: keeps wishes for later, stays in the longest suit, and hits a neighbour who is about to win.
// Sometimes forgets to announce the last card.
rules::SimAction ChooseWithPlan(const SimMauMauState& state, rules::CoreGameRandom& random);

// Advances a match by one step: deals, confirms or decides, whatever is due.
void PlayStep(SimMauMauState& state, rules::CoreGameRandom& random);

}  // namespace maumau
