#include "base/task.h"

#include <thread>

#include "base/log.h"

namespace base {
namespace {

// The coroutines on the call stack of this thread, innermost first.
struct Running {
  Coroutine* coroutine;
  Running* below;
  bool endAtNextWait = false;
};

thread_local Running* innermost = nullptr;

}  // namespace

void Coroutine::Resume() {
  const auto resumed = handle;
  Running running{this, innermost};
  innermost = &running;
  resumed.resume();
  innermost = running.below;
  if (running.endAtNextWait && running.coroutine) resumed.destroy();
}

void Coroutine::End() {
  Release();
  for (Running* running = innermost; running; running = running->below) {
    if (running->coroutine != this) continue;
    running->endAtNextWait = true;
    return;
  }
  handle.destroy();
}

Coroutine::~Coroutine() {
  for (Running* running = innermost; running; running = running->below) {
    if (running->coroutine == this) running->coroutine = nullptr;
  }
}

OutcomeBase::~OutcomeBase() {
  if (!error || observed) return;
  try {
    std::rethrow_exception(error);
  } catch (const Cancelled&) {
  } catch (...) {
    LogException(error);
  }
}

void OutcomeBase::Complete(std::exception_ptr failure) {
  done = true;
  error = std::move(failure);
  FireAll(waiters);
}

void OutcomeBase::Cancel(std::shared_ptr<OutcomeBase> outcome) {
  if (outcome->IsDone()) return;
  if (outcome->waiters.IsAlone() || !MainLoop::Exists()) {
    outcome->Complete(std::make_exception_ptr(Cancelled{}));
    return;
  }
  MainLoop::Current().Post([outcome = std::move(outcome)] {
    if (!outcome->IsDone()) outcome->Complete(std::make_exception_ptr(Cancelled{}));
  });
}

Routine CallAfter(Owner&, double seconds, std::function<void()> work) {
  co_await RealSeconds(seconds);
  work();
}

namespace {

// Waits for the first of many tasks, and stops waiting for the others when one is done.
class FirstAwaiter {
 public:
  explicit FirstAwaiter(const std::vector<Task<>>& awaitedTasks) : tasks(awaitedTasks), waiters(awaitedTasks.size()) {}

  bool await_ready() const { return tasks.empty() || FirstDone() < tasks.size(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> handle) {
    for (std::size_t index = 0; index < tasks.size(); ++index) {
      waiters[index].Start(*this, handle.promise());
      tasks[index].GetOutcome()->Wait(waiters[index]);
    }
  }
  std::size_t await_resume() const { return FirstDone(); }

 private:
  class OneOfMany final : public Waiter {
   public:
    void Start(FirstAwaiter& awaiter, Coroutine& coroutine) {
      all = &awaiter;
      waiting = &coroutine;
    }

   private:
    void Fire() override {
      for (OneOfMany& other : all->waiters) other.Unlink();
      waiting->Resume();
    }
    FirstAwaiter* all = nullptr;
    Coroutine* waiting = nullptr;
  };

  std::size_t FirstDone() const {
    std::size_t index = 0;
    while (index < tasks.size() && !tasks[index].IsDone()) ++index;
    return index;
  }

  const std::vector<Task<>>& tasks;
  std::vector<OneOfMany> waiters;
};

}  // namespace

Task<std::size_t> WhenAny(Owner&, std::vector<Task<>> tasks) {
  co_return co_await FirstAwaiter{tasks};
}

Task<> WhenAll(Owner&, std::vector<Task<>> tasks) {
  std::exception_ptr first;
  for (const Task<>& task : tasks) {
    try {
      co_await task;
    } catch (...) {
      if (!first) first = std::current_exception();
    }
  }
  if (first) std::rethrow_exception(first);
}

}  // namespace base
