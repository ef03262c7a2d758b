#pragma once

#include <vector>

#include "rules/maumau/round.h"

namespace maumau {

// What may be done in one phase of a round, and what it leads to. Legal actions are added to an empty list.
struct PhaseRules {
  void (*legalActions)(const SimMauMauRoundData& round, std::vector<rules::SimAction>& actions);
  void (*applyAction)(SimMauMauRoundData& round, SimMauMauPhase& phase, rules::SimAction action);
};

// Null for the phases that frame the rounds.
const PhaseRules* PhaseRulesOf(SimMauMauPhase phase);

}  // namespace maumau
