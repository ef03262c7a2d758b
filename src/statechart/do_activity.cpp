#include "statechart/do_activity.h"

#include <atomic>
#include <fmt/format.h>

#include "base/log.h"
#include "statechart/chart.h"

namespace statechart {
namespace {

std::atomic<int> lastId{0};

// Triggers the wrapped event only while the work that it is bound to goes on.
class BoundEvent final : public IFsmEvent, public base::Owner {
 public:
  BoundEvent(IFsmBaseDoActivity& activity, bool isOver, IFsmEvent& boundEvent, std::weak_ptr<Chart> eventChart,
             std::string stateName)
      : event(boundEvent),
        text(boundEvent.ToString()),
        chart(std::move(eventChart)),
        state(std::move(stateName)),
        expired(isOver) {
    for (auto* over : {&activity.CompleteEvent, &activity.AbortEvent, &activity.SingleCompleteEvent}) {
      over->Subscribe(*this, [this] { expired = true; });
    }
  }

  std::string ToString() const override { return text; }
  int GetId() const override { return event.GetId(); }
  void Dispose() override { event.Dispose(); }

  void Trigger() override {
    if (!expired) {
      event.Trigger();
    } else if (const auto living = chart.lock()) {
      living->GetFsmTelemetry().LogWarning(1, "TRIGGER '{}' bound to [ {} ] is rejected as expired", text, state);
    }
  }

 private:
  std::shared_ptr<IFsmEvent> CopyWith(std::any data, DataText dataText) override;

  IFsmEvent& event;
  std::string text;
  std::weak_ptr<Chart> chart;
  std::string state;
  bool expired;
};

}  // namespace

std::shared_ptr<DoActivity> StateWork::AddPiece() {
  return pieces.emplace_back(std::make_shared<DoActivity>(shared_from_this()));
}

void StateWork::OnPieceDone() {
  for (const auto& piece : pieces) {
    if (piece->active) return;
  }
  over = true;
  const auto done = std::exchange(pieces, {});
  if (const auto living = chart.lock()) living->OnWorkDone(shared_from_this());
  for (const auto& piece : done) piece->CompleteEvent.Raise();
}

void StateWork::Abort() {
  if (std::exchange(over, true)) return;
  for (const auto& piece : std::exchange(pieces, {})) {
    if (std::exchange(piece->active, false)) piece->routine.Stop();
    // Stops waiting for a task, which itself goes on.
    piece->EndWork();
    piece->AbortEvent.Raise();
  }
}

DoActivity::DoActivity(std::shared_ptr<StateWork> stateWork)
    : work(std::move(stateWork)), home(base::MainLoop::Exists() ? &base::MainLoop::Current() : nullptr), id(++lastId) {}

std::string DoActivity::ToString() const {
  return fmt::format("[type DoActivity {} #{}]", work->state.ToString(), id);
}

void DoActivity::Complete() {
  // On another thread: the chart may be leaving the state at this very moment.
  if (home && !base::MainLoop::Exists()) return home->Post([self = shared_from_this()] { self->Complete(); });
  if (!active) return;
  const auto self = shared_from_this();
  active = false;
  SingleCompleteEvent.Raise();
  work->OnPieceDone();
}

std::shared_ptr<IFsmEvent> DoActivity::Bind(IFsmEvent& event) {
  return std::make_shared<BoundEvent>(*this, !active, event, work->chart, work->state.ToString());
}

void DoActivity::Report(std::exception_ptr exception, FsmTerminationReason reason) const {
  // The chart no longer waits for this work, so its failure is only logged.
  if (work->over) {
    base::LogException(exception, ToString());
  } else if (const auto chart = work->chart.lock()) {
    chart->OnException(exception, reason);
  }
}

void DoActivity::Start(const FsmDoCall& call, std::shared_ptr<const IFsmActiveEvent> event,
                       IFsmCoroutineRunner* runner) {
  // The entry of the state may have stopped the chart.
  if (!active) return;
  const FsmDoArgs args{{std::move(event)}, shared_from_this()};
  if (call.Call) {
    call.Call(args);
    return;
  }
  if (call.Task) {
    try {
      Follow(call.Task(args), FsmTerminationReason::AsyncDoActivity).Forget();
    } catch (...) {
      Report(std::current_exception(), FsmTerminationReason::AsyncDoActivity);
    }
    return;
  }
  try {
    if (!runner) {
      throw FsmError(
          fmt::format("Implementation for IFsmCoroutineRunner is not provided to the FSM which needed for "
                      "coroutine delegate '{}'",
                      ToString()));
    }
    routine = runner->StartCoroutine([&] { return call.Coroutine(args); });
  } catch (...) {
    Report(std::current_exception(), FsmTerminationReason::CoroutineDoActivity);
    throw;
  }
  Follow(routine, FsmTerminationReason::CoroutineMoveNext).Forget();
}

base::Task<> DoActivity::Follow(base::Task<> task, FsmTerminationReason reason) {
  const auto self = shared_from_this();
  std::exception_ptr failure;
  try {
    co_await task;
    Complete();
  } catch (const base::Cancelled&) {
    // A stopped routine has not failed: every reload stops some.
    const bool isStopped = reason == FsmTerminationReason::CoroutineMoveNext;
    if (!work->over && !isStopped) failure = std::current_exception();
  } catch (...) {
    failure = std::current_exception();
  }
  if (failure) Report(failure, reason);
}

std::shared_ptr<IFsmEvent> BoundEvent::CopyWith(std::any data, DataText dataText) {
  if (expired) return nullptr;
  // Copies the wrapped event; the copy is not bound.
  return event.CopyWith(std::move(data), dataText);
}

}  // namespace statechart
