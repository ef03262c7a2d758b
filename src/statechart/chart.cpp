#include "statechart/chart.h"

#include <algorithm>

namespace statechart {
namespace {

constexpr auto LaterAdded = [](const Vertex* left, const Vertex* right) { return left->id > right->id; };

}  // namespace

const std::shared_ptr<FsmEvent>& Chart::CompletionEvent() {
  static const auto event = std::make_shared<FsmEvent>("");
  return event;
}

// --- Building the chart

void Chart::Build(const FsmCreateDelegate& create) {
  Editor editor{*this, nullptr};
  create({editor, domain});
  editor.Detach();
  for (std::size_t index = 0; index < vertices.size(); ++index) {
    if (!vertices[index]->parent) vertices[index]->Close();
  }
  FindTakers();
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

void Chart::Use(std::shared_ptr<FsmEvent> event) {
  for (const UsedEvent& used : usedEvents) {
    if (used.event == event) return;
  }
  UsedEvent& used = usedEvents.emplace_back(UsedEvent{std::move(event), {this, {}}});
  used.event->AddUser(used.user);
}

// Finds the vertices that can react to each event, innermost first: inner vertices are added after outer ones.
void Chart::FindTakers() {
  const auto carries = [](const Vertex& vertex, const FsmEvent& event) {
    return std::any_of(vertex.transitions.begin(), vertex.transitions.end(),
                       [&](const auto& transition) { return transition->Carries(event); });
  };
  const auto takersOf = [&](const FsmEvent& event) {
    std::vector<Vertex*> takers;
    for (auto vertex = vertices.rbegin(); vertex != vertices.rend(); ++vertex) {
      if (carries(**vertex, event)) takers.push_back(vertex->get());
    }
    return takers;
  };
  for (UsedEvent& used : usedEvents) used.user.takers = takersOf(*used.event);
  completionTakers = takersOf(*CompletionEvent());
  for (const auto& vertex : vertices) {
    vertex->CollectSources();
    hasWork = hasWork || !vertex->doCalls.empty();
    for (const auto& transition : vertex->transitions) {
      hasDeferrals = hasDeferrals || transition->deferred;
      transition->isShort = transition->target && transition->target != vertex.get() && vertex->IsPlain() &&
                            transition->target->IsPlain() && transition->target->parent == vertex->parent;
    }
  }
}

// A part that was left open for another class to fill is checked when it is first needed.
void Chart::CloseInside(Vertex& vertex) {
  if (!vertex.hasOpenInside) return;
  vertex.hasOpenInside = false;
  vertex.Close();
  FindTakers();
}

std::vector<IFsmEvent*> Chart::GetEvents() const {
  std::vector<IFsmEvent*> events;
  for (const UsedEvent& used : usedEvents) events.push_back(used.event.get());
  return events;
}

// --- Start, trigger, stop

// Runs all work of the chart: under the lock, with one check at the end, and reports the chart's end outside the lock.
template <class Work>
void Chart::Process(std::unique_lock<ReentrantLock> guard, FsmTerminationReason reason, Work work) {
  try {
    processing = true;
    work();
    if (completable > 0) CheckForStuckChoice();
  } catch (...) {
    processing = false;
    guard.unlock();
    OnException(std::current_exception(), reason);
    throw;
  }
  const bool hasFinished = finished;
  const bool hasTerminated = terminated;
  const bool hasEnded = hasFinished || hasTerminated;
  if (hasEnded) ForceStop();
  processing = false;
  const bool hasNextRun = std::exchange(startsAnew, false);
  guard.unlock();
  if (hasNextRun) {
    Start();
  } else if (hasEnded) {
    TellEnd(hasTerminated, hasFinished);
  }
}

// A subscriber may release this chart and make another one, so `self` keeps it alive until all have been called.
void Chart::TellEnd(bool hasTerminated, bool hasFinished) {
  const auto self = weak_from_this().lock();
  if (hasTerminated) {
    telemetry.Log(5, "[ TERMINATE ]");
    TerminateEvent.Raise({{*this, GetResidual()}, nullptr, FsmTerminationReason::TerminateVertex});
  }
  if (hasFinished) {
    telemetry.Log(5, "[ FINISH ]");
    const FsmActiveEvents residual = GetResidual();
    deferred.clear();
    FinishEvent.Raise({*this, residual});
  }
}

FsmActiveEvents Chart::GetResidual() const {
  FsmActiveEvents residual;
  for (const EventInFlight& event : deferred) residual.push_back(event.active);
  return residual;
}

void Chart::Start() {
  if (disposed) throw FsmError("The chart is disposed");
  std::unique_lock guard{lock};
  telemetry.Log(5, "[ START ]...");
  if (!mainInitial) {
    guard.unlock();
    TellEnd(false, true);
    return;
  }
  if (started) {
    telemetry.LogError(1, "INVALID START, FSM ALREADY STARTED.");
    return;
  }
  if (processing) {
    // A callback has stopped the chart; the rest of that run comes first.
    startsAnew = true;
    return;
  }
  exceptionReported = false;
  Process(std::move(guard), FsmTerminationReason::Start, [this] {
    current = {};
    queue.clear();
    doneWork.clear();
    started = true;
    finished = terminated = false;
    PrepareEntry(*mainInitial, true);
    EnterPrepared();
    RunSteps(entryActions, "ENTRY");
    RunCompletions();
    Settle();
    telemetry.Log(5, "[ START ]...[ end ]");
  });
}

void Chart::Trigger(EventInFlight event) {
  std::unique_lock guard{lock};
  if (!started) {
    if (telemetry.Writes(1)) telemetry.LogError(1, "INVALID TRIGGER '{}'; NOT STARTED.", event.event->ToString());
    return;
  }
  if (telemetry.Writes(2)) telemetry.Log(2, "[ TRIGGER ]  '{}'", event.event->ToString());
  if (processing) {
    // Called from one of the chart's own callbacks: the running Process() gets to it.
    queue.push_back(std::move(event));
    return;
  }
  Process(std::move(guard), FsmTerminationReason::EventTrigger, [&] {
    if (!TakeShortWay(event)) queue.push_back(std::move(event));
    Settle();
  });
}

// A short cut without passes and queue, for the many events that only lead from one plain state to its neighbour. Not
// for charts with work, which a callback may end: what follows from that belongs to the event's pass.
bool Chart::TakeShortWay(const EventInFlight& event) {
  if (telemetry.Writes(0) || hasDeferrals || hasWork || completable > 0 || !deferred.empty() || !synchronizing.empty())
    return false;
  Vertex* source = nullptr;
  for (Vertex* taker : event.user->takers) {
    if (taker->GetInnerState() == InnerState::Inactive) continue;
    if (source) return false;
    source = taker;
  }
  if (!source || source->transitions.size() != 1) return false;
  const Transition& transition = *source->transitions.front();
  // A fork may have entered the target already.
  if (!transition.isShort || transition.target->GetInnerState() != InnerState::Inactive) return false;

  const FsmArgs args{event.active};
  if (Holds(transition, args)) {
    source->SetInnerState(InnerState::Inactive);
    transition.target->SetInnerState(InnerState::Done);
    for (const std::vector<FsmAction>* actions : std::initializer_list<const std::vector<FsmAction>*>{
             &source->exits, &transition.effects, &transition.target->entries}) {
      for (const FsmAction& action : *actions) action(args);
    }
  }
  return true;
}

void Chart::OnWorkDone(std::shared_ptr<StateWork> work) {
  std::unique_lock guard{lock};
  telemetry.Log(5, "[ PROCESSING ] [ DO ACTIVITY ]...");
  if (!started) {
    telemetry.LogError(1, "INVALID DO ACTIVITY COMPLETE, FSM NOT STARTED.");
    return;
  }
  doneWork.push_back(std::move(work));
  if (processing) {
    // The running pass still needs its queued callbacks, and takes this up afterwards.
    telemetry.Log(5, "[ PROCESSING ] [ DO ACTIVITY ]...[ end ]");
    return;
  }
  Process(std::move(guard), FsmTerminationReason::DoActivityCompletion, [this] {
    Settle();
    telemetry.Log(5, "[ PROCESSING ] [ DO ACTIVITY ]...[ end ]");
  });
}

FsmActiveEvents Chart::Stop() {
  const auto self = weak_from_this().lock();
  const std::lock_guard guard{lock};
  startsAnew = false;
  if (!started) {
    telemetry.LogError(1, "INVALID STOP, FSM NOT STARTED.");
    return {};
  }
  const FsmActiveEvents residual = GetResidual();
  const bool anyActive = std::any_of(vertices.begin(), vertices.end(), [](const auto& vertex) {
    return vertex->GetInnerState() != InnerState::Inactive;
  });
  ForceStop();
  // Counts as started while the subscribers run: events that they trigger are logged as rejected, not just ignored.
  started = true;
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
    vertex->collectedEffects.clear();
    vertex->waitsAt = nullptr;
    vertex->SetInnerState(InnerState::Inactive);
  }
  entering.clear();
  synchronizing.clear();
}

void Chart::Dispose() {
  if (std::exchange(disposed, true)) return;
  startsAnew = false;
  if (started) Stop();
  for (UsedEvent& used : usedEvents) used.event->RemoveUser(used.user);
  queue.clear();
  deferred.clear();
}

void Chart::OnException(std::exception_ptr exception, FsmTerminationReason reason) {
  if (std::exchange(exceptionReported, true)) return;
  const auto self = weak_from_this().lock();
  ForceStop();
  startsAnew = false;
  for (auto* steps : {&eventEffects, &exitActions, &transitionEffects, &entryActions}) steps->clear();
  workSteps.clear();
  telemetry.Log(5, "[ TERMINATE ]");
  deferred.insert(deferred.end(), queue.begin(), queue.end());
  queue.clear();
  TerminateEvent.Raise({{*this, GetResidual()}, exception, reason});
}

// --- Processing

// Takes up the work that has ended and the events that wait.
void Chart::Settle() {
  if (!doneWork.empty()) FinishWork();
  if (!queue.empty() || !deferred.empty() || telemetry.Writes(0)) DrainQueue();
}

void Chart::DrainQueue() {
  telemetry.Log(5, "[ PROCESSING ] [ Event Queue ]...");
  telemetry.LogActiveStates();
  if (queue.empty()) RecallDeferred();
  while (!queue.empty()) {
    EventInFlight event = std::move(queue.front());
    queue.pop_front();
    telemetry.Log(5, "[ PROCESSING ] [ TRIGGER ]...");
    if (hasDeferrals && ShouldDefer(event)) {
      ++event.event->deferralCount;
      deferred.push_back(std::move(event));
      continue;
    }
    ProcessEvent(std::move(event));
    telemetry.Log(5, "[ PROCESSING ] [ TRIGGER ]...[ end ]");
    telemetry.LogTriggerableStates();
  }
  telemetry.Log(5, "[ PROCESSING ] [ Event Queue ]...[ end ]");
  telemetry.LogActiveStates();
}

void Chart::ProcessEvent(EventInFlight event) {
  ++eventNumber;
  current = std::move(event);
  const FsmEvent& processed = *current.event;
  const std::vector<Vertex*>& takers = current.user->takers;
  bool fired = false;
  while (RunPass(processed, takers, false)) {
    if (!std::exchange(fired, true) && processed.deferralCount > 0 && telemetry.Writes(2)) {
      telemetry.Log(2, "[ RECALLED ] {}", processed.ToString());
    }
  }
  // A guard may have ended the work of a state.
  FinishWork();
  if (fired) {
    RunCompletions();
    if (queue.empty()) RecallDeferred();
  } else if (telemetry.Writes(1)) {
    telemetry.LogWarning(1, "TRIGGER '{}' REJECTED", processed.ToString());
    telemetry.LogTriggerableStates();
  }
  current = {};
}

void Chart::RecallDeferred() {
  if (deferred.empty()) return;
  queue.insert(queue.end(), deferred.begin(), deferred.end());
  deferred.clear();
}

// An inner state that handles the event itself keeps the states around it from deferring it.
bool Chart::ShouldDefer(const EventInFlight& event) {
  ++eventNumber;
  for (Vertex* vertex : event.user->takers) {
    if (vertex->maskedFor == eventNumber || !vertex->Accepts(false, true)) continue;
    for (const auto& transition : vertex->transitions) {
      if (!transition->Carries(*event.event)) continue;
      Mask(*vertex);
      if (transition->deferred) return true;
    }
  }
  return false;
}

void Chart::RunCompletions() {
  // A detailed log also shows the attempts for which nothing is ready.
  while (completable > 0 || telemetry.Writes(5)) {
    completionFired = false;
    RunPass(*CompletionEvent(), completionTakers, true);
    if (!completionFired || finished) break;
  }
  FinishWork();
  telemetry.LogDoingStates();
  telemetry.LogActiveStates();
}

// Marks the states whose work has ended as done, and runs the completions that follow from it.
void Chart::FinishWork() {
  if (doneWork.empty()) return;
  bool changed = false;
  for (const auto& work : std::exchange(doneWork, {})) {
    Vertex& state = work->GetState();
    // The state may have been left since, and entered anew.
    if (state.work != work) continue;
    state.work = nullptr;
    state.ownActivity = Vertex::Activity::Done;
    DecideDone(state);
    if (telemetry.Writes(2)) telemetry.Log(2, "[ DO-ACTIVITY ] '{}' [DONE]", state.ToString());
    changed = true;
  }
  if (changed) RunCompletions();
}

bool Chart::FireFirst(const FsmEvent& event, const std::vector<Vertex*>& takers, bool isCompletion) {
  // By index: entering a state with an open inside changes the list.
  for (std::size_t index = 0; index < takers.size(); ++index) {
    Vertex& vertex = *takers[index];
    if (!isCompletion && vertex.maskedFor == eventNumber) continue;
    if (!vertex.Accepts(isCompletion, false) || !Fire(vertex, event, isCompletion)) continue;
    Mask(vertex);
    return true;
  }
  return false;
}

bool Chart::RunPass(const FsmEvent& event, const std::vector<Vertex*>& takers, bool isCompletion) {
  if (telemetry.Writes(5)) telemetry.Log(5, "[ EXECUTING TRIGGER ] {}", event.ToString());
  if (!FireFirst(event, takers, isCompletion)) return false;
  if (!synchronizing.empty() || telemetry.Writes(5)) SynchronizeAll();
  EnterPrepared();
  RunActions();
  if (!isCompletion) FinishWork();
  return true;
}

void Chart::RunActions() {
  const bool logsAll = telemetry.Writes(5);
  if (logsAll || !eventEffects.empty()) RunSteps(eventEffects, "EVENT");
  if (logsAll || !exitActions.empty()) RunSteps(exitActions, "EXIT");
  if (logsAll || !transitionEffects.empty()) RunSteps(transitionEffects, "TRANSITION");
  if (logsAll || !entryActions.empty()) RunSteps(entryActions, "ENTRY");
  if (logsAll || !workSteps.empty()) StartWork();
}

void Chart::RunSteps(std::vector<ActionStep>& steps, const char* name) {
  telemetry.Log(5, "[ {} ACTIONS ]...", name);
  for (std::size_t index = 0; index < steps.size(); ++index) {
    const ActionStep& step = steps[index];
    if (step.state && telemetry.Writes(3)) telemetry.Log(3, "[ {} ] '{}'...", name, step.state->ToString());
    for (const FsmAction& action : *step.actions) action(step.args);
    if (step.state && telemetry.Writes(4)) telemetry.Log(4, "[ {} ] '{}'...[ end ]", name, step.state->ToString());
  }
  steps.clear();
  telemetry.Log(5, "[ {} ACTIONS ]...[ end ]", name);
}

void Chart::StartWork() {
  telemetry.Log(5, "[ DO ACTIONS ]...");
  for (const WorkStep& step : std::exchange(workSteps, {})) {
    if (telemetry.Writes(3)) telemetry.Log(3, "[ DO-ACTIVITY ] '{}'...", step.state->ToString());
    for (std::size_t index = 0; index < step.pieces.size(); ++index) {
      step.pieces[index]->Start(step.state->doCalls[index], step.args.Event, runner);
    }
    if (telemetry.Writes(4)) telemetry.Log(4, "[ DO-ACTIVITY ] '{}'...[ end ]", step.state->ToString());
  }
  telemetry.Log(5, "[ DO ACTIONS ]...[ end ]");
}

// A choice with no branch to take would wait for ever.
void Chart::CheckForStuckChoice() {
  for (const auto& vertex : vertices) {
    if (vertex->GetInnerState() == InnerState::WaitingCompletion) terminated = true;
  }
}

// --- Transitions

void Chart::Mask(Vertex& vertex) {
  for (Vertex* masked = &vertex; masked && masked->maskedFor != eventNumber; masked = masked->parent) {
    masked->maskedFor = eventNumber;
  }
}

bool Chart::Holds(const Transition& transition, const FsmArgs& args) {
  return std::all_of(transition.conditions.begin(), transition.conditions.end(),
                     [&](const FsmGuard& guard) { return guard(args); });
}

bool Chart::Fire(Vertex& vertex, const FsmEvent& event, bool isCompletion) {
  for (const auto& transition : vertex.transitions) {
    if (!transition->Carries(event) || !Holds(*transition, Args())) continue;
    Take(*transition, isCompletion);
    return true;
  }
  return false;
}

void Chart::LogTransition(const Transition& transition, bool isCompletion) {
  const std::string event = current.event ? current.event->ToString() : "";
  const std::string source = transition.source.ToString();
  if (!transition.target) {
    telemetry.Log(2, "[ {} ] event: '{}'", source, event);
  } else if (isCompletion) {
    telemetry.Log(2, "[ TRANSITION ] [ {} ]------------>[ {} ]", source, transition.target->ToString());
  } else {
    telemetry.Log(2, "[ TRANSITION ] [ {} ]----:{}--->[ {} ]", source, event, transition.target->ToString());
  }
}

void Chart::Take(const Transition& transition, bool isCompletion) {
  Vertex* const target = transition.target;
  if (!transition.effects.empty()) {
    auto& steps = !target ? eventEffects : target->IsSynchronization() ? target->collectedEffects : transitionEffects;
    steps.push_back({&transition.effects, Args()});
  }
  if (telemetry.Writes(2)) LogTransition(transition, isCompletion);
  if (!target) return;

  Vertex& source = transition.source;
  Mask(*target);
  const bool isLocal = target->IsBelow(source);
  if (!LeaveFor(source, *target, isCompletion, isLocal) && !isLocal) return;
  if (isCompletion) completionFired = true;
  if (isCompletion && isLocal) {
    // The source goes on inside, and is done again when its inside is.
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
  if (source.GetInnerState() == InnerState::Doing) telemetry.OnStateChange(source, InnerState::Aborting);
  if (!target.IsSynchronization()) return true;
  AbortWork(source);
  source.waitsAt = &target;
  source.SetInnerState(InnerState::SyncExiting);
  return true;
}

void Chart::ExitFor(Vertex& source, const Vertex& target) {
  Vertex* top = &source;
  while (top->parent && !target.IsBelow(*top->parent)) top = top->parent;
  if (!top->children.empty()) ExitBelow(*top, nullptr);
  Exit(*top);
}

void Chart::ExitBelow(const Vertex& top, const Vertex* target) {
  for (auto place = vertices.rbegin(); place != vertices.rend() && (*place)->id > top.id; ++place) {
    Vertex& vertex = **place;
    if (vertex.GetInnerState() == InnerState::Inactive || !vertex.IsBelow(top)) continue;
    if (!target || !target->IsBelow(vertex)) Exit(vertex);
  }
}

void Chart::Exit(Vertex& vertex) {
  if (vertex.GetInnerState() == InnerState::Inactive) return;
  if (vertex.type == VertexType::State) {
    AbortWork(vertex);
    vertex.waitsAt = nullptr;
    telemetry.OnStateChange(vertex, InnerState::Exiting);
    if (!vertex.exits.empty() || telemetry.Writes(3)) exitActions.push_back({&vertex.exits, Args(), &vertex});
  } else {
    vertex.collectedEffects.clear();
    std::erase(synchronizing, &vertex);
  }
  vertex.SetInnerState(InnerState::Inactive);
}

// --- Entering

void Chart::PrepareEntry(Vertex& vertex, bool withInitial) {
  if (vertex.GetInnerState() != InnerState::Inactive) return;
  if (vertex.IsSynchronization()) {
    vertex.SetInnerState(InnerState::Synchronizing);
    synchronizing.push_back(&vertex);
    return;
  }
  if (vertex.hasOpenInside) CloseInside(vertex);
  if (withInitial) {
    if (vertex.type == VertexType::State) telemetry.OnStateChange(vertex, InnerState::EnteringRelated);
    // The states around an active state are active too.
    for (Vertex* outer = vertex.parent; outer && outer->GetInnerState() == InnerState::Inactive; outer = outer->parent)
      PrepareEntry(*outer, false);
    if (vertex.initial) PrepareEntry(*vertex.initial, false);
  }
  vertex.SetInnerState(InnerState::Entering);
  entering.push_back(&vertex);
}

// Enters outer states first: they were added before inner ones.
void Chart::EnterPrepared() {
  if (entering.size() > 1) std::sort(entering.rbegin(), entering.rend(), LaterAdded);
  for (std::size_t index = 0; index < entering.size(); ++index) Enter(*entering[index]);
  entering.clear();
}

void Chart::Enter(Vertex& vertex) {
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
  telemetry.OnStateChange(state, InnerState::Entered);
  if (!state.entries.empty() || telemetry.Writes(3)) entryActions.push_back({&state.entries, Args(), &state});
  state.insideActivity = state.children.empty() ? Vertex::Activity::None : Vertex::Activity::Active;
  state.ownActivity = state.doCalls.empty() ? Vertex::Activity::None : Vertex::Activity::Active;
  state.SetInnerState(InnerState::Doing);
  if (state.doCalls.empty()) {
    DecideDone(state);
    return;
  }
  state.work = std::make_shared<StateWork>(weak_from_this(), state);
  WorkStep& step = workSteps.emplace_back(WorkStep{&state, {}, Args()});
  for (std::size_t index = 0; index < state.doCalls.size(); ++index) step.pieces.push_back(state.work->AddPiece());
}

void Chart::AbortWork(Vertex& state) {
  if (telemetry.Writes(0) && state.GetInnerState() == InnerState::Doing) {
    telemetry.Log(0, "[ DO-ACTIVITY ] '{}' [ABORTED]", state.ToString());
  }
  if (!state.work) return;
  std::exchange(state.work, nullptr)->Abort();
}

// A state with work of its own is done when that is, whatever goes on inside.
void Chart::DecideDone(Vertex& state) {
  using Activity = Vertex::Activity;
  if (state.ownActivity == Activity::Active) return;
  if (state.ownActivity == Activity::None && state.insideActivity == Activity::Active) return;
  state.ownActivity = state.insideActivity = Activity::None;
  state.SetInnerState(InnerState::Done);
}

void Chart::SynchronizeAll() {
  telemetry.Log(5, "[ SYNC ]...");
  const auto isOver = [](const Vertex* vertex) { return vertex->GetInnerState() != InnerState::Synchronizing; };
  // A fork or join that fires may lead to another.
  for (bool goesOn = true; goesOn;) {
    const auto waiting = synchronizing;
    for (Vertex* vertex : waiting) {
      if (!isOver(vertex)) Synchronize(*vertex);
    }
    goesOn = std::any_of(waiting.begin(), waiting.end(), isOver);
    std::erase_if(synchronizing, isOver);
  }
  telemetry.Log(5, "[ SYNC ]...[ end ]");
}

void Chart::Synchronize(Vertex& vertex) {
  const auto& sources = vertex.sources;
  const auto waits = [&](const Vertex* source) { return source->waitsAt == &vertex; };
  const auto isGone = [&](const Vertex* source) { return source->GetInnerState() == InnerState::Inactive; };
  if (sources.size() >= 2 && !std::all_of(sources.begin(), sources.end(), waits)) {
    if (!std::all_of(sources.begin(), sources.end(), isGone)) return;
    vertex.collectedEffects.clear();
    vertex.SetInnerState(InnerState::Inactive);
    return;
  }

  for (ActionStep& effect : std::exchange(vertex.collectedEffects, {})) transitionEffects.push_back(std::move(effect));
  const FsmArgs args = vertex.type == VertexType::Join ? FsmArgs{} : Args();
  for (Vertex* source : sources) {
    if (waits(source)) ExitFor(*source, vertex);
  }
  for (const auto& transition : vertex.transitions) ExitFor(vertex, *transition->target);
  for (const auto& transition : vertex.transitions) {
    transitionEffects.push_back({&transition->effects, args});
    if (telemetry.Writes(2)) {
      telemetry.Log(2, "[ TRANSITION ] [ {} ]----:[sync]--->[ {} ]", vertex.ToString(), transition->target->ToString());
    }
    PrepareEntry(*transition->target, true);
  }
}

}  // namespace statechart
