#include "statechart/chart.h"

#include <algorithm>

namespace statechart {

const std::shared_ptr<FsmEvent>& Chart::CompletionEvent() {
  static const auto event = std::make_shared<FsmEvent>("");
  return event;
}

// --- Drawing

void Chart::Build(const FsmCreateDelegate& create) {
  Editor editor{*this, nullptr};
  create({editor, domain});
  editor.Detach();
  for (std::size_t index = 0; index < vertices.size(); ++index) {
    if (!vertices[index]->parent) vertices[index]->Close();
  }
  for (const auto& vertex : vertices) {
    vertex->CollectSources();
    for (const auto& transition : vertex->transitions) hasDeferrals = hasDeferrals || transition->deferred;
  }
}

Vertex& Chart::AddVertex(VertexType type, std::string name, Vertex* parent) {
  const int id = static_cast<int>(vertices.size());
  Vertex& vertex = *vertices.emplace_back(std::make_unique<Vertex>(*this, type, id, std::move(name), parent));
  if (type != VertexType::Initial) return vertex;
  if (parent) {
    parent->initial = &vertex;
  } else if (std::exchange(mainInitial, &vertex)) {
    throw FsmError("Duplicated initial vertex");
  }
  return vertex;
}

void Chart::Use(FsmEvent& event) {
  event.AddUser(*this);
  const auto known =
      std::find_if(relatedEvents.begin(), relatedEvents.end(), [&](const auto& own) { return own.get() == &event; });
  if (known == relatedEvents.end()) relatedEvents.push_back(event.shared_from_this());
}

// A part that was left open for another class to fill is checked when it is first needed.
void Chart::CloseInside(Vertex& vertex) {
  if (!vertex.hasOpenInside) return;
  vertex.hasOpenInside = false;
  vertex.Close();
  for (const auto& other : vertices) {
    other->CollectSources();
    for (const auto& transition : other->transitions) hasDeferrals = hasDeferrals || transition->deferred;
  }
}

std::vector<IFsmEvent*> Chart::GetEvents() const {
  std::vector<IFsmEvent*> events;
  for (const auto& event : relatedEvents) events.push_back(event.get());
  return events;
}

// --- Start, trigger, stop

// The frame of all work: under the lock, with one check at the end, and the news of the end outside of the lock.
void Chart::Process(FsmTerminationReason reason, const std::function<void()>& work) {
  const auto self = shared_from_this();
  bool hasFinished = false;
  bool hasTerminated = false;
  try {
    const std::lock_guard guard{lock};
    processing = true;
    work();
    DrainQueue();
    CheckForStuckChoice();
    hasFinished = finished;
    hasTerminated = terminated;
    if (hasFinished || hasTerminated) ForceStop();
    processing = false;
  } catch (...) {
    OnException(std::current_exception(), reason);
    throw;
  }
  if (hasTerminated) {
    telemetry.Log(5, "[ TERMINATE ]");
    TerminateEvent.Raise({{*this, {deferred.begin(), deferred.end()}}, nullptr, FsmTerminationReason::TerminateVertex});
  }
  if (hasFinished) {
    telemetry.Log(5, "[ FINISH ]");
    const auto residual = std::exchange(deferred, {});
    FinishEvent.Raise({*this, {residual.begin(), residual.end()}});
  }
}

void Chart::Start() {
  if (disposed) throw FsmError("The chart is disposed");
  exceptionReported = false;
  telemetry.Log(5, "[ START ]...");
  if (!mainInitial) {
    const auto residual = std::exchange(deferred, {});
    FinishEvent.Raise({*this, {residual.begin(), residual.end()}});
    return;
  }
  if (started) {
    telemetry.LogError(1, "INVALID START, FSM ALREADY STARTED.");
    return;
  }
  Process(FsmTerminationReason::Start, [this] {
    currentEvent = nullptr;
    queue.clear();
    doneStates.clear();
    started = true;
    finished = terminated = false;
    PrepareEntry(*mainInitial, true);
    Enter(*mainInitial);
    RunCompletions();
    telemetry.Log(5, "[ START ]...[ end ]");
  });
}

void Chart::Trigger(std::shared_ptr<FsmEvent> event) {
  if (!event) {
    telemetry.LogError(1, "INVALID TRIGGER null.");
    return;
  }
  {
    const std::lock_guard guard{lock};
    if (!started) {
      telemetry.LogError(1, "INVALID TRIGGER '{}'; NOT STARTED.", event->ToString());
      return;
    }
    telemetry.Log(2, "[ TRIGGER ]  '{}'", event->ToString());
    queue.push_back(std::move(event));
    // From inside one of the chart's own callbacks: the running work comes to it.
    if (processing) return;
  }
  Process(FsmTerminationReason::EventTrigger, [] {});
}

void Chart::OnWorkDone(Vertex& state) {
  {
    const std::lock_guard guard{lock};
    if (!started) {
      telemetry.LogError(1, "INVALID DO ACTIVITY COMPLETE, FSM NOT STARTED.");
      return;
    }
    doneStates.push_back(&state);
    // The pass that is running still needs its queued callbacks.
    if (processing) return;
  }
  Process(FsmTerminationReason::DoActivityCompletion, [this] {
    telemetry.Log(5, "[ PROCESSING ] [ DO ACTIVITY ]...");
    FinishWork();
    telemetry.Log(5, "[ PROCESSING ] [ DO ACTIVITY ]...[ end ]");
  });
}

FsmActiveEvents Chart::Stop() {
  const std::lock_guard guard{lock};
  if (!started) {
    telemetry.LogError(1, "INVALID STOP, FSM NOT STARTED.");
    return {};
  }
  const FsmActiveEvents residual{deferred.begin(), deferred.end()};
  bool anyActive = false;
  for (const auto& vertex : vertices) {
    anyActive = anyActive || vertex->GetInnerState() != InnerState::Inactive;
    AbortWork(*vertex);
    vertex->SetInnerState(InnerState::Inactive);
  }
  if (anyActive) {
    telemetry.Log(5, "[ STOP ]");
    StopEvent.Raise({*this, residual});
  }
  started = false;
  deferred.clear();
  return residual;
}

void Chart::ForceStop() {
  started = false;
  for (const auto& vertex : vertices) {
    AbortWork(*vertex);
    vertex->SetInnerState(InnerState::Inactive);
  }
}

void Chart::Dispose() {
  if (std::exchange(disposed, true)) return;
  if (started) Stop();
  for (const auto& event : std::exchange(relatedEvents, {})) event->RemoveUser(*this);
  queue.clear();
  deferred.clear();
}

void Chart::OnException(std::exception_ptr exception, FsmTerminationReason reason) {
  if (std::exchange(exceptionReported, true)) return;
  ForceStop();
  processing = false;
  telemetry.Log(5, "[ TERMINATE ]");
  deferred.insert(deferred.end(), queue.begin(), queue.end());
  queue.clear();
  TerminateEvent.Raise({{*this, {deferred.begin(), deferred.end()}}, exception, reason});
}

// --- Processing

void Chart::DrainQueue() {
  telemetry.Log(5, "[ PROCESSING ] [ Event Queue ]...");
  telemetry.LogActiveStates();
  if (queue.empty()) RecallDeferred();
  while (!queue.empty()) {
    const auto event = std::move(queue.front());
    queue.pop_front();
    telemetry.Log(5, "[ PROCESSING ] [ TRIGGER ]...");
    if (hasDeferrals && ShouldDefer(*event)) {
      ++event->deferralCount;
      deferred.push_back(event);
      continue;
    }
    ProcessEvent(event);
    telemetry.Log(5, "[ PROCESSING ] [ TRIGGER ]...[ end ]");
    telemetry.LogTriggerableStates();
  }
  telemetry.Log(5, "[ PROCESSING ] [ Event Queue ]...[ end ]");
  telemetry.LogActiveStates();
}

void Chart::ProcessEvent(const std::shared_ptr<FsmEvent>& event) {
  ++eventNumber;
  currentEvent = event;
  bool fired = false;
  while (RunPass(event)) {
    if (!std::exchange(fired, true) && event->deferralCount > 0) telemetry.Log(2, "[ RECALLED ] {}", event->ToString());
  }
  if (fired) {
    RunCompletions();
    if (queue.empty()) RecallDeferred();
  } else {
    telemetry.LogWarning(1, "TRIGGER '{}' REJECTED", event->ToString());
    telemetry.LogTriggerableStates();
  }
  currentEvent = nullptr;
}

void Chart::RecallDeferred() {
  queue.insert(queue.end(), deferred.begin(), deferred.end());
  deferred.clear();
}

// An inner state that handles the event itself keeps the states around it from putting it off.
bool Chart::ShouldDefer(const FsmEvent& event) {
  ++eventNumber;
  for (auto place = vertices.rbegin(); place != vertices.rend(); ++place) {
    Vertex& vertex = **place;
    if (vertex.maskedFor == eventNumber || !vertex.Accepts(false, true)) continue;
    for (const auto& transition : vertex.transitions) {
      if (!transition->Carries(event)) continue;
      Mask(vertex);
      if (transition->deferred) return true;
    }
  }
  return false;
}

void Chart::RunCompletions() {
  do {
    completionFired = false;
    RunPass(CompletionEvent());
  } while (completionFired && !terminated && !finished);
  FinishWork();
  telemetry.LogDoingStates();
  telemetry.LogActiveStates();
}

// Takes up the states whose work ended meanwhile, and what follows from that.
void Chart::FinishWork() {
  if (doneStates.empty() || finished) return;
  bool changed = false;
  for (Vertex* state : std::exchange(doneStates, {})) {
    if (state->GetInnerState() != InnerState::Doing) continue;
    telemetry.Log(2, "[ DO-ACTIVITY ] '{}' [DONE]", state->ToString());
    state->work = nullptr;
    if (state->ownActivity == Vertex::Activity::Active) state->ownActivity = Vertex::Activity::Done;
    DecideDone(*state);
    changed = true;
  }
  if (changed) RunCompletions();
}

bool Chart::RunPass(const std::shared_ptr<FsmEvent>& event) {
  telemetry.Log(5, "[ EXECUTING TRIGGER ] {}", event->ToString());
  const bool isCompletion = event == CompletionEvent();
  bool fired = false;
  for (auto place = vertices.rbegin(); place != vertices.rend() && !fired; ++place) {
    Vertex& vertex = **place;
    if (!isCompletion && vertex.maskedFor == eventNumber) continue;
    if (vertex.Accepts(isCompletion, false) && Fire(vertex, *event)) {
      Mask(vertex);
      fired = true;
    }
  }
  if (!fired) return false;

  telemetry.Log(5, "[ SYNC ]...");
  for (const auto& vertex : vertices) {
    if (vertex->GetInnerState() == InnerState::Synchronizing) Synchronize(*vertex);
  }
  telemetry.Log(5, "[ SYNC ]...[ end ]");
  for (std::size_t index = 0; index < vertices.size(); ++index) Enter(*vertices[index]);
  RunActions();
  if (!isCompletion) FinishWork();
  return true;
}

void Chart::RunActions() {
  const auto run = [&](std::vector<Action>& actions, const char* name) {
    if (actions.empty()) return;
    telemetry.Log(5, "[ {} ACTIONS ]...", name);
    const auto now = std::exchange(actions, {});
    for (const Action& action : now) action();
    telemetry.Log(5, "[ {} ACTIONS ]...[ end ]", name);
  };
  run(eventEffects, "EVENT");
  run(exitActions, "EXIT");
  run(transitionEffects, "TRANSITION");
  run(entryActions, "ENTRY");
  run(workStarters, "DO");
}

// A choice with no branch to take would wait for ever.
void Chart::CheckForStuckChoice() {
  for (const auto& vertex : vertices) {
    if (vertex->IsPseudoState() && vertex->GetInnerState() != InnerState::Inactive) terminated = true;
  }
}

// --- Transitions

void Chart::Mask(Vertex& vertex) {
  for (Vertex* masked = &vertex; masked; masked = masked->parent) masked->maskedFor = eventNumber;
}

bool Chart::Holds(const Transition& transition) const {
  return std::all_of(transition.conditions.begin(), transition.conditions.end(),
                     [args = Args()](const FsmGuard& guard) { return guard(args); });
}

bool Chart::Fire(Vertex& vertex, const FsmEvent& event) {
  for (const auto& transition : vertex.transitions) {
    if (!transition->Carries(event) || !Holds(*transition)) continue;
    Take(*transition, &event == CompletionEvent().get());
    return true;
  }
  return false;
}

void Chart::Take(const Transition& transition, bool isCompletion) {
  Vertex* const target = transition.target;
  for (const FsmAction& effect : transition.effects) {
    Action action = [&effect, args = Args()] { effect(args); };
    if (!target) {
      eventEffects.push_back(std::move(action));
    } else if (target->IsSynchronization()) {
      target->collectedEffects.push_back(std::move(action));
    } else {
      transitionEffects.push_back(std::move(action));
    }
  }
  Vertex& source = transition.source;
  if (telemetry.Writes(2)) {
    const std::string event = currentEvent ? currentEvent->ToString() : "";
    if (!target) {
      telemetry.Log(2, "[ {} ] event: '{}'", source.ToString(), event);
    } else if (isCompletion) {
      telemetry.Log(2, "[ TRANSITION ] [ {} ]------------>[ {} ]", source.ToString(), target->ToString());
    } else {
      telemetry.Log(2, "[ TRANSITION ] [ {} ]----:{}--->[ {} ]", source.ToString(), event, target->ToString());
    }
  }
  if (!target) return;

  Mask(*target);
  const bool isLocal = target->IsBelow(source);
  const bool left = LeaveFor(source, *target, isCompletion, isLocal);
  if (!isLocal && !left) return;
  if (isCompletion) completionFired = true;
  if (isCompletion && isLocal) {
    // It goes on inside, and is done again when that is.
    source.insideActivity = Vertex::Activity::Active;
    source.SetInnerState(InnerState::Doing);
  }
  if (!target->IsSynchronization()) {
    if (isLocal) {
      ExitBelow(source, target);
    } else {
      ExitFor(source, *target);
    }
  }
  PrepareEntry(*target, true);
}

bool Chart::LeaveFor(Vertex& source, Vertex& target, bool isCompletion, bool isLocal) {
  if (source.IsPseudoState()) {
    source.SetInnerState(InnerState::Inactive);
    return true;
  }
  if (isLocal) return false;
  if (source.GetInnerState() == InnerState::SyncExiting && (isCompletion || source.waitsAt == &target)) return false;
  if (!target.IsSynchronization()) return true;
  AbortWork(source);
  source.waitsAt = &target;
  source.SetInnerState(InnerState::SyncExiting);
  return true;
}

void Chart::ExitFor(Vertex& source, const Vertex& target) {
  Vertex* top = &source;
  while (top->parent && !target.IsBelow(*top->parent)) top = top->parent;
  ExitBelow(*top, nullptr);
  Exit(*top);
}

// Later vertices lie deeper, so this goes from the inside out. States that the target lies in stay.
void Chart::ExitBelow(const Vertex& top, const Vertex* target) {
  for (auto place = vertices.rbegin(); place != vertices.rend(); ++place) {
    if ((*place)->IsBelow(top) && !(target && target->IsBelow(**place))) Exit(**place);
  }
}

void Chart::Exit(Vertex& vertex) {
  const InnerState state = vertex.GetInnerState();
  if (state == InnerState::Inactive) return;
  vertex.collectedEffects.clear();
  if (vertex.type == VertexType::State) {
    AbortWork(vertex);
    vertex.waitsAt = nullptr;
    vertex.SetInnerState(InnerState::Exiting);
    exitActions.push_back([this, &vertex, args = Args()] {
      telemetry.Log(3, "[ EXIT ] '{}'...", vertex.ToString());
      for (const FsmAction& action : vertex.exits) action(args);
      telemetry.Log(4, "[ EXIT ] '{}'...[ end ]", vertex.ToString());
    });
  }
  vertex.SetInnerState(InnerState::Inactive);
}

// --- Entering

bool Chart::PrepareEntry(Vertex& vertex, bool withInitial) {
  if (vertex.GetInnerState() != InnerState::Inactive) return false;
  if (vertex.IsSynchronization()) {
    vertex.SetInnerState(InnerState::Synchronizing);
    return true;
  }
  if (vertex.type == VertexType::State) CloseInside(vertex);
  if (withInitial) {
    for (Vertex* outer = vertex.parent; outer; outer = outer->parent) PrepareEntry(*outer, false);
    if (vertex.initial) PrepareEntry(*vertex.initial, false);
  }
  vertex.SetInnerState(InnerState::Entering);
  return true;
}

void Chart::Enter(Vertex& vertex) {
  if (vertex.GetInnerState() != InnerState::Entering) return;
  if (vertex.IsPseudoState()) {
    vertex.SetInnerState(InnerState::WaitingCompletion);
    return;
  }
  if (vertex.type == VertexType::State) {
    EnterState(vertex);
    return;
  }
  vertex.SetInnerState(InnerState::Finalizing);
  if (!vertex.parent) {
    finished = true;
  } else if (vertex.parent->GetInnerState() == InnerState::Doing) {
    vertex.parent->insideActivity = Vertex::Activity::Done;
    DecideDone(*vertex.parent);
  }
  vertex.SetInnerState(InnerState::Inactive);
}

void Chart::EnterState(Vertex& state) {
  state.SetInnerState(InnerState::Entered);
  if (!state.entries.empty() || telemetry.Writes(3)) {
    entryActions.push_back([this, &state, args = Args()] {
      telemetry.Log(3, "[ ENTRY ] '{}'...", state.ToString());
      for (const FsmAction& action : state.entries) action(args);
      telemetry.Log(4, "[ ENTRY ] '{}'...[ end ]", state.ToString());
    });
  }
  state.insideActivity = state.children.empty() ? Vertex::Activity::None : Vertex::Activity::Active;
  state.ownActivity = state.doCalls.empty() ? Vertex::Activity::None : Vertex::Activity::Active;
  state.SetInnerState(InnerState::Doing);
  if (state.doCalls.empty()) {
    DecideDone(state);
  } else {
    QueueWork(state);
  }
}

void Chart::QueueWork(Vertex& state) {
  state.work = std::make_shared<StateWork>(weak_from_this(), state);
  std::vector<std::shared_ptr<DoActivity>> pieces;
  for (std::size_t index = 0; index < state.doCalls.size(); ++index) pieces.push_back(state.work->AddPiece());
  workStarters.push_back([this, &state, pieces = std::move(pieces), event = currentEvent] {
    telemetry.Log(3, "[ DO-ACTIVITY ] '{}'...", state.ToString());
    for (std::size_t index = 0; index < pieces.size(); ++index)
      pieces[index]->Start(state.doCalls[index], event, runner);
    telemetry.Log(4, "[ DO-ACTIVITY ] '{}'...[ end ]", state.ToString());
  });
}

void Chart::AbortWork(Vertex& state) {
  if (state.GetInnerState() == InnerState::Doing) telemetry.Log(0, "[ DO-ACTIVITY ] '{}' [ABORTED]", state.ToString());
  if (const auto work = std::exchange(state.work, nullptr)) work->Abort();
}

// A state's own work counts before what is inside it.
void Chart::DecideDone(Vertex& state) {
  using Activity = Vertex::Activity;
  if (state.ownActivity == Activity::Active) return;
  if (state.ownActivity == Activity::None && state.insideActivity == Activity::Active) return;
  state.ownActivity = state.insideActivity = Activity::None;
  state.SetInnerState(InnerState::Done);
}

void Chart::Synchronize(Vertex& vertex) {
  const auto& sources = vertex.sources;
  const auto waits = [&](const Vertex* source) { return source->GetInnerState() == InnerState::SyncExiting; };
  const auto isGone = [&](const Vertex* source) { return source->GetInnerState() == InnerState::Inactive; };
  if (sources.size() >= 2 && !std::all_of(sources.begin(), sources.end(), waits)) {
    if (!std::all_of(sources.begin(), sources.end(), isGone)) return;
    vertex.collectedEffects.clear();
    vertex.SetInnerState(InnerState::Inactive);
    return;
  }

  for (Action& effect : std::exchange(vertex.collectedEffects, {})) transitionEffects.push_back(std::move(effect));
  const FsmArgs args = vertex.type == VertexType::Join ? FsmArgs{} : Args();
  for (Vertex* source : sources) {
    if (waits(source)) ExitFor(*source, vertex);
  }
  for (const auto& transition : vertex.transitions) {
    for (const FsmAction& effect : transition->effects) {
      transitionEffects.push_back([&effect, args] { effect(args); });
    }
    telemetry.Log(2, "[ TRANSITION ] [ {} ]----:[sync]--->[ {} ]", vertex.ToString(), transition->target->ToString());
    PrepareEntry(*transition->target, true);
  }
  vertex.SetInnerState(InnerState::Inactive);
}

}  // namespace statechart
