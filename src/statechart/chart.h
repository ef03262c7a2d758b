#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "statechart/fsm.h"
#include "statechart/fsm_event.h"
#include "statechart/telemetry.h"
#include "statechart/vertex.h"

namespace statechart {

// A chart and its run. Events wait in a queue; each is worked off in passes, in which at most one vertex fires: first
// all states change, then the callbacks run, exits before effects before entries before the states' work. Between the
// events come the completion passes, until nothing more completes.
class Chart final : public IFsm, public std::enable_shared_from_this<Chart> {
 public:
  Chart(IFsmDomain& chartDomain, IFsmCoroutineRunner* coroutineRunner) : domain(chartDomain), runner(coroutineRunner) {}
  ~Chart() override { Dispose(); }

  // Runs the callback, checks what it drew and closes it.
  void Build(const FsmCreateDelegate& create);

  std::vector<IFsmEvent*> GetEvents() const override;
  IFsmTelemetry& GetTelemetry() override { return telemetry; }
  bool IsStarted() const override { return started; }
  void Start() override;
  FsmActiveEvents Stop() override;
  void Dispose() override;

  void Trigger(std::shared_ptr<FsmEvent> event);
  // A state's own work is done. From any thread.
  void OnWorkDone(Vertex& state);
  void OnException(std::exception_ptr exception, FsmTerminationReason reason);

  // Fires transitions that have no event of their own.
  static const std::shared_ptr<FsmEvent>& CompletionEvent();

  // --- For vertices
  IFsmDomain& GetDomain() const { return domain; }
  FsmTelemetry& GetFsmTelemetry() { return telemetry; }
  Vertex& AddVertex(VertexType type, std::string name, Vertex* parent);
  void Use(FsmEvent& event);

 private:
  using Action = std::function<void()>;

  // --- Processing
  void Process(FsmTerminationReason reason, const std::function<void()>& work);
  void DrainQueue();
  void ProcessEvent(const std::shared_ptr<FsmEvent>& event);
  bool ShouldDefer(const FsmEvent& event);
  void RecallDeferred();
  void RunCompletions();
  void FinishWork();
  bool RunPass(const std::shared_ptr<FsmEvent>& event);
  void RunActions();
  void CheckForStuckChoice();
  void ForceStop();
  FsmArgs Args() const { return {currentEvent}; }

  // --- Transitions
  bool Fire(Vertex& vertex, const FsmEvent& event);
  bool Holds(const Transition& transition) const;
  void Take(const Transition& transition, bool isCompletion);
  void Mask(Vertex& vertex);
  // Whether the source can go where the transition leads; a state that goes to a fork or join begins to wait there.
  bool LeaveFor(Vertex& source, Vertex& target, bool isCompletion, bool isLocal);
  // Leaves the source with all that is active in it, and the states around it that the target is not in.
  void ExitFor(Vertex& source, const Vertex& target);
  void ExitBelow(const Vertex& top, const Vertex* target);
  void Exit(Vertex& vertex);

  // --- Entering
  bool PrepareEntry(Vertex& vertex, bool withInitial);
  void CloseInside(Vertex& vertex);
  void Enter(Vertex& vertex);
  void EnterState(Vertex& state);
  void QueueWork(Vertex& state);
  void AbortWork(Vertex& state);
  void DecideDone(Vertex& state);
  void Synchronize(Vertex& vertex);

  IFsmDomain& domain;
  IFsmCoroutineRunner* runner;
  FsmTelemetry telemetry;
  std::vector<std::unique_ptr<Vertex>> vertices;
  Vertex* mainInitial = nullptr;
  std::vector<std::shared_ptr<FsmEvent>> relatedEvents;
  bool hasDeferrals = false;
  bool disposed = false;

  // Held while the chart works; its own callbacks may come in again.
  std::recursive_mutex lock;
  bool started = false;
  bool processing = false;
  bool finished = false;
  bool terminated = false;
  bool exceptionReported = false;
  bool completionFired = false;
  std::uint64_t eventNumber = 1;
  std::shared_ptr<FsmEvent> currentEvent;
  std::deque<std::shared_ptr<FsmEvent>> queue;
  std::vector<std::shared_ptr<FsmEvent>> deferred;
  // States whose work ended while a pass was running; looked at when it is over.
  std::vector<Vertex*> doneStates;

  // The callbacks of a pass, in the order in which they run.
  std::vector<Action> eventEffects;
  std::vector<Action> exitActions;
  std::vector<Action> transitionEffects;
  std::vector<Action> entryActions;
  std::vector<Action> workStarters;
};

}  // namespace statechart
