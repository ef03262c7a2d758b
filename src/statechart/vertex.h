#pragma once

#include <boost/describe.hpp>
#include <memory>
#include <string>
#include <vector>

#include "statechart/do_activity.h"
#include "statechart/fsm.h"
#include "statechart/fsm_event.h"

namespace statechart {

class Chart;
class Editor;
class Vertex;

enum class VertexType { State, Initial, Final, Fork, Join, Choice };

enum class InnerState {
  Inactive,
  Entering,
  Finalizing,
  WaitingCompletion,
  Done,
  Aborting,
  Doing,
  Entered,
  Exiting,
  SyncExiting,
  EnteringRelated,
  Synchronizing
};
BOOST_DESCRIBE_ENUM(InnerState, Inactive, Entering, Finalizing, WaitingCompletion, Done, Aborting, Doing, Entered,
                    Exiting, SyncExiting, EnteringRelated, Synchronizing)

// Callbacks that run one after the other, and their arguments. `state` is only set for entry and exit actions.
struct ActionStep {
  const std::vector<FsmAction>* actions;
  FsmArgs args;
  const Vertex* state = nullptr;
};

class Transition final : public IFsmTransitionEditor {
 public:
  explicit Transition(Vertex& sourceVertex) : source(sourceVertex) {}

  IFsmTransitionEditor& Target(IFsmVertexEditor& vertex) override;
  void Defer() override { deferred = true; }
  std::string ToString() const;
  bool Carries(const FsmEvent& event) const;

  Vertex& source;
  Vertex* target = nullptr;
  std::vector<std::shared_ptr<FsmEvent>> events;
  std::vector<FsmGuard> conditions;
  std::vector<FsmAction> effects;
  bool deferred = false;
  // Leads between two plain states with the same parent.
  bool isShort = false;

 private:
  IFsmTransitionEditor& AddCondition(FsmGuard guard) override;
  IFsmTransitionEditor& AddEffect(FsmAction effect) override;
};

// A state or pseudo-state of a chart: how it was built, and what it is doing now.
class Vertex final : public IFsmStateEditor {
 public:
  Vertex(Chart& vertexChart, VertexType vertexType, int vertexId, std::string vertexName, Vertex* parentVertex);
  ~Vertex() override;

  // --- Building the chart
  IFsmTransitionEditor& Transition() override;
  IFsmTransitionEditor& Event(IFsmEvent& event) override;
  IFsmTransitionEditor& Events(const std::vector<std::reference_wrapper<IFsmEvent>>& events) override;
  IFsmEditor& Nest() override;
  FsmCreateArgs SubFsm() override;

  // Checks what was built here and below, and closes it for editing.
  void Close();
  void CollectSources();

  std::string ToString() const;
  bool IsSynchronization() const { return type == VertexType::Fork || type == VertexType::Join; }
  bool IsPseudoState() const { return type == VertexType::Initial || type == VertexType::Choice; }
  // A state without work, inner states or a completion transition.
  bool IsPlain() const {
    return type == VertexType::State && doCalls.empty() && children.empty() && !hasCompletion && !hasOpenInside;
  }
  bool IsBelow(const Vertex& other) const;

  // --- Running
  InnerState GetInnerState() const { return innerState; }
  void SetInnerState(InnerState state);
  // Whether a completion transition may fire in this state.
  bool CanComplete(InnerState state) const {
    return state == InnerState::WaitingCompletion || (state == InnerState::Done && hasCompletion);
  }
  // Whether an event may fire one of its transitions. While events are checked for deferral, a state that waits at a
  // join takes no part.
  bool Accepts(bool isCompletion, bool deferCheck) const;

  Chart& chart;
  const VertexType type;
  const int id;
  const std::string name;
  Vertex* const parent;
  std::vector<Vertex*> children;
  Vertex* initial = nullptr;
  std::vector<std::unique_ptr<class Transition>> transitions;
  std::vector<class Transition*> incoming;
  std::vector<FsmAction> entries;
  std::vector<FsmAction> exits;
  std::vector<FsmDoCall> doCalls;
  // Inner states can be added until this state is first entered.
  bool hasOpenInside = false;
  bool hasCompletion = false;

  // The number of the event that this vertex must not react to again.
  std::uint64_t maskedFor = 0;
  bool isKnown = false;
  enum class Activity { None, Active, Done };
  Activity ownActivity = Activity::None;
  Activity insideActivity = Activity::None;
  std::shared_ptr<StateWork> work;
  // The fork or join that this state waits at.
  Vertex* waitsAt = nullptr;
  // For a fork or join: the vertices that lead into it, and the effects of those that have arrived.
  std::vector<Vertex*> sources;
  std::vector<ActionStep> collectedEffects;

 private:
  IFsmStateEditor& AddEntry(FsmAction action) override;
  IFsmStateEditor& AddExit(FsmAction action) override;
  IFsmStateEditor& AddDo(FsmDoCall call) override;
  void CheckTransitions();
  [[noreturn]] static void Fail(std::string_view problem, const std::string& who);

  InnerState innerState = InnerState::Inactive;
  // At most one of them: made by Nest() and by SubFsm().
  std::unique_ptr<Editor> subStateEditor;
  std::unique_ptr<Editor> subFsmEditor;
  bool closed = false;
};

// Adds vertices inside one state, or at the top of the chart.
class Editor final : public IFsmEditor {
 public:
  Editor(Chart& editedChart, Vertex* editedState) : chart(&editedChart), state(editedState) {}
  // After this every further use is an error.
  void Detach() { chart = nullptr; }

  IFsmStateEditor& State(std::string name) override { return Add(VertexType::State, std::move(name)); }
  IFsmVertexEditor& Initial(std::string name) override { return Add(VertexType::Initial, std::move(name)); }
  IFsmVertexEditor& Final(std::string name) override { return Add(VertexType::Final, std::move(name)); }
  IFsmVertexEditor& Fork(std::string name) override { return Add(VertexType::Fork, std::move(name)); }
  IFsmVertexEditor& Join(std::string name) override { return Add(VertexType::Join, std::move(name)); }
  IFsmVertexEditor& Choice(std::string name) override { return Add(VertexType::Choice, std::move(name)); }

 private:
  Vertex& Add(VertexType type, std::string name);

  Chart* chart;
  Vertex* state;
};

}  // namespace statechart
