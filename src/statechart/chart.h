#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <vector>

#include "statechart/fsm.h"
#include "statechart/fsm_event.h"
#include "statechart/reentrant_lock.h"
#include "statechart/telemetry.h"
#include "statechart/vertex.h"

namespace statechart {

// A chart and its run. Events wait in a queue. Each is processed in passes, in which at most one vertex fires: first
// all states change, then the callbacks run, exits before effects before entries before the states' work. After each
// event, completion passes run until nothing more completes.
class Chart final : public IFsm, public std::enable_shared_from_this<Chart> {
 public:
  Chart(IFsmDomain& chartDomain, IFsmCoroutineRunner* coroutineRunner) : domain(chartDomain), runner(coroutineRunner) {}
  ~Chart() override { Dispose(); }

  // Runs the callback, checks the chart that it drew, and closes it for editing.
  void Build(const FsmCreateDelegate& create);

  std::vector<IFsmEvent*> GetEvents() const override;
  IFsmTelemetry& GetTelemetry() override { return telemetry; }
  bool IsStarted() const override { return started; }
  bool IsWorking() const { return processing; }
  void Start() override;
  FsmActiveEvents Stop() override;
  void Dispose() override;

  void Trigger(EventInFlight event);
  // Called when a state's own work is done, from any thread.
  void OnWorkDone(std::shared_ptr<StateWork> work);
  void OnException(std::exception_ptr exception, FsmTerminationReason reason);

  // The event of transitions that were given none.
  static const std::shared_ptr<FsmEvent>& CompletionEvent();

  // --- For vertices
  IFsmDomain& GetDomain() const { return domain; }
  FsmTelemetry& GetFsmTelemetry() { return telemetry; }
  Vertex& AddVertex(VertexType type, std::string name, Vertex* parent);
  void Use(std::shared_ptr<FsmEvent> event);
  void OnStateChange(const Vertex& vertex, InnerState before, InnerState after) {
    completable += static_cast<int>(vertex.CanComplete(after)) - static_cast<int>(vertex.CanComplete(before));
  }

 private:
  struct UsedEvent {
    std::shared_ptr<FsmEvent> event;
    EventUser user;
  };
  struct WorkStep {
    Vertex* state;
    std::vector<std::shared_ptr<DoActivity>> pieces;
    FsmArgs args;
  };

  void FindTakers();
  void CloseInside(Vertex& vertex);

  // --- Processing
  template <class Work>
  void Process(std::unique_lock<ReentrantLock> guard, FsmTerminationReason reason, Work work);
  bool TakeShortWay(const EventInFlight& event);
  void TellEnd(bool hasTerminated, bool hasFinished);
  void Settle();
  void DrainQueue();
  void ProcessEvent(EventInFlight event);
  bool ShouldDefer(const EventInFlight& event);
  void RecallDeferred();
  void RunCompletions();
  void FinishWork();
  bool FireFirst(const FsmEvent& event, const std::vector<Vertex*>& takers, bool isCompletion);
  bool RunPass(const FsmEvent& event, const std::vector<Vertex*>& takers, bool isCompletion);
  void RunActions();
  void RunSteps(std::vector<ActionStep>& steps, const char* name);
  void StartWork();
  void CheckForStuckChoice();
  void ForceStop();
  FsmActiveEvents GetResidual() const;
  FsmArgs Args() const { return {current.active}; }

  // --- Transitions
  bool Fire(Vertex& vertex, const FsmEvent& event, bool isCompletion);
  static bool Holds(const Transition& transition, const FsmArgs& args);
  void Take(const Transition& transition, bool isCompletion);
  void LogTransition(const Transition& transition, bool isCompletion);
  void Mask(Vertex& vertex);
  // Whether the source can leave for the target. A state whose target is a fork or join starts to wait there.
  bool LeaveFor(Vertex& source, Vertex& target, bool isCompletion, bool isLocal);
  // Exits the source with everything active in it, and the states around it that don't contain the target.
  void ExitFor(Vertex& source, const Vertex& target);
  // Exits everything active below `top`, innermost first, except states that contain the target.
  void ExitBelow(const Vertex& top, const Vertex* target);
  void Exit(Vertex& vertex);

  // --- Entering
  void PrepareEntry(Vertex& vertex, bool withInitial);
  void EnterPrepared();
  void Enter(Vertex& vertex);
  void EnterState(Vertex& state);
  void AbortWork(Vertex& state);
  void DecideDone(Vertex& state);
  void SynchronizeAll();
  void Synchronize(Vertex& vertex);

  IFsmDomain& domain;
  IFsmCoroutineRunner* runner;
  FsmTelemetry telemetry;
  std::vector<std::unique_ptr<Vertex>> vertices;
  Vertex* mainInitial = nullptr;
  std::deque<UsedEvent> usedEvents;
  std::vector<Vertex*> completionTakers;
  bool hasDeferrals = false;
  bool hasWork = false;
  bool disposed = false;

  // Held while the chart works; its own callbacks can take it again.
  ReentrantLock lock;
  // Also read by events that other threads trigger.
  std::atomic<bool> started = false;
  bool processing = false;
  bool startsAnew = false;
  bool finished = false;
  bool terminated = false;
  bool exceptionReported = false;
  bool completionFired = false;
  // How many vertices have a completion transition to try.
  int completable = 0;
  std::uint64_t eventNumber = 1;
  EventInFlight current;
  std::deque<EventInFlight> queue;
  std::vector<EventInFlight> deferred;
  // Work that ended during a pass, which is processed after it.
  std::vector<std::shared_ptr<StateWork>> doneWork;
  std::vector<Vertex*> entering;
  std::vector<Vertex*> synchronizing;

  // The callbacks of a pass, in the order in which they run.
  std::vector<ActionStep> eventEffects;
  std::vector<ActionStep> exitActions;
  std::vector<ActionStep> transitionEffects;
  std::vector<ActionStep> entryActions;
  std::vector<WorkStep> workSteps;
};

}  // namespace statechart
