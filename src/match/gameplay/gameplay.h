#pragma once

#include "statechart/fsm.h"

namespace match {

// How a game plays a match, drawn into the state "playing" of the matchmaking chart. It takes the steps of the match
// from GameStateChangedEvent while it waits for one, and reaches its final state when the match is over.
class IGameplayStateChart {
 public:
  virtual ~IGameplayStateChart() = default;
  virtual void SetupStateChart(const statechart::FsmCreateArgs& args) = 0;
};

// Carries the next rules::CoreGameStep.
inline statechart::IFsmEvent& GameStateChangedEvent(statechart::IFsmDomain& domain) {
  return domain.CreateEvent(domain.CreateGuid("gameStateChangedEvent"), "gameStateChangedEvent");
}

// Carries data of the game's own choice.
inline statechart::IFsmEvent& UserInputEvent(statechart::IFsmDomain& domain) {
  return domain.CreateEvent(domain.CreateGuid("userInputEvent"), "userInputEvent");
}

}  // namespace match
