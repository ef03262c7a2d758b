#include "statechart/vertex.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/collections.h"
#include "statechart/chart.h"

namespace statechart {

IFsmTransitionEditor& Transition::AddCondition(FsmGuard guard) {
  conditions.push_back(std::move(guard));
  return *this;
}

IFsmTransitionEditor& Transition::AddEffect(FsmAction effect) {
  effects.push_back(std::move(effect));
  return *this;
}

IFsmTransitionEditor& Transition::Target(IFsmVertexEditor& vertex) {
  auto& newTarget = dynamic_cast<Vertex&>(vertex);
  if (target) throw FsmError(fmt::format("Duplicated transition target ({})", newTarget.ToString()));
  target = &newTarget;
  newTarget.incoming.push_back(this);
  return *this;
}

std::string Transition::ToString() const {
  return fmt::format("[ {} ]-->[ {} ]", source.ToString(), target ? target->ToString() : "");
}

bool Transition::Carries(const FsmEvent& event) const {
  return std::any_of(events.begin(), events.end(), [&](const auto& own) { return own->GetId() == event.GetId(); });
}

Vertex::Vertex(Chart& vertexChart, VertexType vertexType, int vertexId, std::string vertexName, Vertex* parentVertex)
    : chart(vertexChart), type(vertexType), id(vertexId), name(std::move(vertexName)), parent(parentVertex) {
  if (parent) parent->children.push_back(this);
}

Vertex::~Vertex() = default;

void Vertex::Fail(std::string_view problem, const std::string& who) {
  throw FsmError(fmt::format("Error, {} ({})", problem, who));
}

std::string Vertex::ToString() const {
  std::string own = name.empty() ? fmt::format("Vertex_{}", id) : name;
  return parent ? parent->ToString() + "/" + own : own;
}

bool Vertex::IsBelow(const Vertex& other) const {
  for (const Vertex* vertex = parent; vertex; vertex = vertex->parent) {
    if (vertex == &other) return true;
  }
  return false;
}

IFsmTransitionEditor& Vertex::Transition() {
  if (type == VertexType::Final) Fail("can't have transition", ToString());
  return *transitions.emplace_back(std::make_unique<class Transition>(*this));
}

IFsmTransitionEditor& Vertex::Event(IFsmEvent& event) {
  return Events({event});
}

IFsmTransitionEditor& Vertex::Events(const std::vector<std::reference_wrapper<IFsmEvent>>& events) {
  std::vector<std::shared_ptr<FsmEvent>> used;
  for (IFsmEvent& event : events) {
    used.push_back(dynamic_cast<FsmEvent&>(event).shared_from_this());
    chart.Use(used.back());
  }
  auto& transition = static_cast<class Transition&>(Transition());
  transition.events = std::move(used);
  return transition;
}

IFsmStateEditor& Vertex::AddEntry(FsmAction action) {
  entries.push_back(std::move(action));
  return *this;
}

IFsmStateEditor& Vertex::AddExit(FsmAction action) {
  exits.push_back(std::move(action));
  return *this;
}

IFsmStateEditor& Vertex::AddDo(FsmDoCall call) {
  doCalls.push_back(std::move(call));
  return *this;
}

IFsmEditor& Vertex::Nest() {
  if (subFsmEditor) Fail("can't add sub-state to the state with sub-FSM", ToString());
  if (closed) Fail("the state is closed for editing", ToString());
  if (!subStateEditor) subStateEditor = std::make_unique<Editor>(chart, this);
  return *subStateEditor;
}

FsmCreateArgs Vertex::SubFsm() {
  if (subStateEditor) Fail("can't add sub-FSM to the state with sub-state", ToString());
  if (closed) Fail("the state is closed for editing", ToString());
  if (!subFsmEditor) subFsmEditor = std::make_unique<Editor>(chart, this);
  hasOpenInside = true;
  return {*subFsmEditor, chart.GetDomain()};
}

void Vertex::Close() {
  if (hasOpenInside || closed) return;
  CheckTransitions();
  if (subStateEditor) subStateEditor->Detach();
  if (subFsmEditor) subFsmEditor->Detach();
  closed = true;
  for (std::size_t index = 0; index < children.size(); ++index) children[index]->Close();
  for (const auto& transition : transitions) {
    if (!transition->deferred) continue;
    if (!transition->conditions.empty()) Fail("deferred even can't have condition", transition->ToString());
    if (transition->target) Fail("deferred even can't have target", transition->ToString());
  }
}

void Vertex::CheckTransitions() {
  const bool single = type == VertexType::Initial || type == VertexType::Join;
  const bool several = type == VertexType::Choice || type == VertexType::Fork;
  if ((single && transitions.size() != 1) || (several && transitions.size() < 2)) {
    Fail("invalid number of transitions", ToString());
  }

  bool hasElse = false;
  for (const auto& transition : transitions) {
    const bool hasEvents = !transition->events.empty();
    if (type == VertexType::State && hasEvents) {
      if (!transition->target && transition->effects.empty() && !transition->deferred) {
        Fail("must have effect", transition->ToString());
      }
      continue;
    }
    if (hasEvents) Fail("can't have events", transition->ToString());
    if (type != VertexType::State && type != VertexType::Choice && !transition->conditions.empty()) {
      Fail("can't have condition", transition->ToString());
    }
    if (type == VertexType::State && std::exchange(hasElse, true)) {
      Fail("can't have more then 1 completion", transition->ToString());
    }
    if (type == VertexType::Choice && transition->conditions.empty() && std::exchange(hasElse, true)) {
      Fail("can't have more than 1 transition without condition", transition->ToString());
    }
    if (!transition->target) Fail("must have target", transition->ToString());
    if (IsSynchronization()) continue;
    transition->events.push_back(Chart::CompletionEvent());
    hasCompletion = true;
  }
  if (IsSynchronization() && incoming.empty()) Fail("invalid number of incoming transitions", ToString());
  if (type == VertexType::Choice) {
    std::stable_partition(transitions.begin(), transitions.end(),
                          [](const auto& transition) { return !transition->conditions.empty(); });
  }
}

void Vertex::CollectSources() {
  if (!IsSynchronization()) return;
  for (const auto* transition : incoming) {
    if (!base::Contains(sources, &transition->source)) {
      sources.push_back(&transition->source);
    }
  }
}

void Vertex::SetInnerState(InnerState state) {
  if (state == innerState) return;
  chart.OnStateChange(*this, innerState, state);
  innerState = state;
  chart.GetFsmTelemetry().OnStateChange(*this, state);
}

bool Vertex::Accepts(bool isCompletion, bool deferCheck) const {
  switch (innerState) {
    case InnerState::Done:
      return type == VertexType::State;
    case InnerState::Doing:
      return !isCompletion;
    case InnerState::SyncExiting:
      return !isCompletion && !deferCheck;
    case InnerState::WaitingCompletion:
      return isCompletion;
    default:
      return false;
  }
}

Vertex& Editor::Add(VertexType type, std::string name) {
  if (!chart) throw FsmError("Error, the editor is closed");
  return chart->AddVertex(type, std::move(name), state);
}

}  // namespace statechart
