#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>

#include "base/error.h"
#include "base/event.h"

namespace foundation {

// A small table of states and triggers. It is filled first; Finalize() enters the initial state, and from then on it
// takes triggers only. A trigger fired inside an action runs at once, nested in it.
template <class TState, class TTrigger>
class FSM {
 public:
  using Action = std::function<void()>;

  class AnyStateData {
   public:
    AnyStateData& AddTransition(TState target, TTrigger trigger, Action transitionAction = {}) {
      if (!transitions.try_emplace(trigger, Transition{target, std::move(transitionAction)}).second) {
        throw base::Error("The state already has a transition for this trigger");
      }
      return *this;
    }

   protected:
    friend class FSM;
    struct Transition {
      TState target;
      Action action;
    };
    const Transition* Find(TTrigger trigger) const {
      const auto found = transitions.find(trigger);
      return found == transitions.end() ? nullptr : &found->second;
    }
    std::map<TTrigger, Transition> transitions;
  };

  class StateData : public AnyStateData {
   public:
    explicit StateData(TState state) : State(state) {}
    const TState State;

    StateData& OnEntryAction(Action action) {
      entryAction = std::move(action);
      return *this;
    }
    StateData& OnExitAction(Action action) {
      exitAction = std::move(action);
      return *this;
    }
    StateData& AddTransition(TState target, TTrigger trigger, Action transitionAction = {}) {
      AnyStateData::AddTransition(target, trigger, std::move(transitionAction));
      return *this;
    }

   private:
    friend class FSM;
    Action entryAction;
    Action exitAction;
  };

  bool IsFinalized() const { return isFinalized; }
  std::optional<TState> CurrentState() const {
    return currentState ? std::optional{currentState->State} : std::nullopt;
  }

  // Transitions that apply in every state; they take precedence over the state's own.
  AnyStateData& AnyState() {
    MustBeOpen();
    return anyState;
  }
  StateData& AddState(TState state) {
    MustBeOpen();
    const auto [place, isNew] = states.try_emplace(state, state);
    if (!isNew) throw base::Error("The state is already registered");
    return place->second;
  }

  void Finalize(TState initialState) {
    MustBeOpen();
    if (!states.contains(initialState)) throw base::Error("InitialState is not registered");
    isFinalized = true;
    ChangeState({initialState, {}});
  }

  void ExecuteTrigger(TTrigger trigger) {
    if (!isFinalized) throw base::Error("State machine is not finalized.");
    const auto* transition = anyState.Find(trigger);
    if (!transition && currentState) transition = currentState->Find(trigger);
    if (!transition) return OnStateTransitionNotPossible.Raise(currentState->State, trigger);
    ChangeState(*transition);
  }

  // Removes all states, so that others can be added. Transitions added through AnyState() stay.
  void Dispose() {
    currentState = nullptr;
    states.clear();
    isFinalized = false;
  }

  base::Event<TState, TTrigger> OnStateTransitionNotPossible;

 private:
  using Transition = typename AnyStateData::Transition;

  void MustBeOpen() const {
    if (isFinalized) throw base::Error("State machine was already finalized.");
  }

  // By value: an action may dispose of the table that holds it.
  void ChangeState(Transition transition) {
    if (currentState) Run(currentState->exitAction);
    Run(transition.action);
    const auto target = states.find(transition.target);
    if (target == states.end()) throw base::Error("The target state is not registered");
    currentState = &target->second;
    Run(currentState->entryAction);
  }
  static void Run(Action action) {
    if (action) action();
  }

  std::map<TState, StateData> states;
  AnyStateData anyState;
  StateData* currentState = nullptr;
  bool isFinalized = false;
};

}  // namespace foundation
