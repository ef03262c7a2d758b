#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/error.h"
#include "base/main_loop.h"
#include "base/owner.h"

// Functions that wait: members of an Owner that return a Task or a Routine and use co_await. Static and free functions
// belong to their first argument, even if it has no name: given WhileOpen(), they end when the view closes. Two rules
// keep all of them safe:
//
// 1. Pass by value what is used after a wait. A reference may dangle by then; `this` does not, since the function ends
//    with its owner.
// 2. Undo things in the destructor of a guard object, never in a line after a wait. When the owner dies, the function
//    ends where it waits: only destructors run.
//
//   base::Task<> ShopScreen::Buy(std::string packId) {                         // not const std::string&
//     const interfaces::InteractionBlock block{*interactionBlockService};      // also ends when the screen dies
//     co_await shopService->BuyPack(packId, "ShopScreen");
//     ShowThanksFor(packId);
//   }
namespace base {

template <class T = void>
class Task;

// A running coroutine. It belongs to its owner and is destroyed where it waits when the owner ends.
class Coroutine : public Owned {
 public:
  Coroutine(const Coroutine&) = delete;
  Coroutine& operator=(const Coroutine&) = delete;

  void Resume();
  // Destroys the coroutine, at its next wait if it is running right now.
  void End();

 protected:
  Coroutine(const Owner& owner, std::coroutine_handle<> coroutineHandle) : Owned(owner), handle(coroutineHandle) {}
  ~Coroutine();

 private:
  void OnOwnerEnded() final { End(); }
  std::coroutine_handle<> handle;
};

// Resumes a coroutine that waits for something on the main loop or for another task.
class WaitingCoroutine final : public Waiter {
 public:
  void Start(Coroutine& coroutine) { waiting = &coroutine; }

 private:
  void Fire() override { waiting->Resume(); }
  Coroutine* waiting = nullptr;
};

// The outcome of a task, shared by the work and all who wait for it.
class OutcomeBase {
 public:
  OutcomeBase() = default;
  OutcomeBase(const OutcomeBase&) = delete;
  OutcomeBase& operator=(const OutcomeBase&) = delete;
  // An error that nobody has looked at is logged, so that no failure is lost.
  ~OutcomeBase();

  bool IsDone() const { return done; }
  std::exception_ptr Error() const {
    observed = true;
    return error;
  }
  void Wait(Waiter& waiter) { waiter.LinkBefore(waiters); }

  void Complete(std::exception_ptr failure = nullptr);
  // For work that was destroyed: its waiters are resumed in the next frame, outside the destructor that called this.
  static void Cancel(std::shared_ptr<OutcomeBase> outcome);

  Coroutine* coroutine = nullptr;

 protected:
  void ThrowIfFailed() const {
    observed = true;
    if (error) std::rethrow_exception(error);
  }

 private:
  bool done = false;
  mutable bool observed = false;
  std::exception_ptr error;
  Link waiters;
};

template <class T>
class Outcome final : public OutcomeBase {
 public:
  template <class Value>
  void SetValue(Value&& newValue) {
    value.emplace(std::forward<Value>(newValue));
  }
  const T& Get() const {
    ThrowIfFailed();
    return *value;
  }
  T Take() {
    ThrowIfFailed();
    if constexpr (std::is_copy_constructible_v<T>) {
      return *value;
    } else {
      return std::move(*value);
    }
  }

 private:
  std::optional<T> value;
};

template <>
class Outcome<void> final : public OutcomeBase {
 public:
  void Get() const { ThrowIfFailed(); }
  void Take() const { ThrowIfFailed(); }
};

template <class T>
class TaskAwaiter {
 public:
  explicit TaskAwaiter(std::shared_ptr<Outcome<T>> awaited) : outcome(std::move(awaited)) {}
  TaskAwaiter(const TaskAwaiter&) = delete;
  TaskAwaiter& operator=(const TaskAwaiter&) = delete;

  bool await_ready() const { return outcome->IsDone(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> handle) {
    waiter.Start(handle.promise());
    outcome->Wait(waiter);
  }
  T await_resume() { return outcome->Take(); }

 private:
  std::shared_ptr<Outcome<T>> outcome;
  WaitingCoroutine waiter;
};

template <class T, class Handle>
class TaskPromiseBase : public Coroutine {
 public:
  template <class FirstArgument, class... Arguments>
    requires std::derived_from<std::remove_cvref_t<FirstArgument>, Owner>
  explicit TaskPromiseBase(FirstArgument& owner, Arguments&&...)
      : Coroutine(owner, std::coroutine_handle<Handle>::from_promise(static_cast<Handle&>(*this))) {
    outcome->coroutine = this;
  }
  ~TaskPromiseBase() {
    if (!outcome) return;
    outcome->coroutine = nullptr;
    OutcomeBase::Cancel(std::move(outcome));
  }

  struct Start {
    bool await_ready() const noexcept { return false; }
    [[gnu::noinline]] void await_suspend(std::coroutine_handle<Handle> handle) const { handle.promise().Resume(); }
    void await_resume() const noexcept {}
  };
  struct Finish {
    bool await_ready() const noexcept { return false; }
    // A waiter may destroy the owner, so the coroutine must be gone before the waiters are resumed.
    [[gnu::noinline]] void await_suspend(std::coroutine_handle<Handle> handle) const noexcept {
      const auto finished = std::move(handle.promise().outcome);
      const std::exception_ptr error = handle.promise().failure;
      finished->coroutine = nullptr;
      handle.destroy();
      finished->Complete(error);
    }
    void await_resume() const noexcept {}
  };

  Start initial_suspend() const noexcept { return {}; }
  Finish final_suspend() const noexcept { return {}; }
  void unhandled_exception() { failure = std::current_exception(); }

 protected:
  std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();

 private:
  std::exception_ptr failure;
};

// The result of a coroutine, which starts as soon as it is called. The coroutine belongs to the object whose member
// function it is, not to those who await it: when they die, it goes on.
template <class T>
class [[nodiscard]] Task {
 public:
  class promise_type : public TaskPromiseBase<T, promise_type> {
   public:
    using TaskPromiseBase<T, promise_type>::TaskPromiseBase;
    Task get_return_object() { return Task{this->outcome}; }
    template <class Value>
    void return_value(Value&& value) {
      this->outcome->SetValue(std::forward<Value>(value));
    }
  };

  explicit Task(std::shared_ptr<Outcome<T>> taskOutcome) : outcome(std::move(taskOutcome)) {}
  static Task FromResult(T value) {
    auto outcome = std::make_shared<Outcome<T>>();
    outcome->SetValue(std::move(value));
    outcome->Complete();
    return Task{std::move(outcome)};
  }

  bool IsDone() const { return outcome->IsDone(); }
  std::exception_ptr Error() const { return outcome->Error(); }
  // Only when done; throws what the work threw.
  const T& Result() const { return outcome->Get(); }
  // For a task that is never awaited; its errors are logged.
  void Forget() const {}

  TaskAwaiter<T> operator co_await() const { return TaskAwaiter<T>{outcome}; }
  const std::shared_ptr<Outcome<T>>& GetOutcome() const { return outcome; }

 private:
  std::shared_ptr<Outcome<T>> outcome;
};

template <>
class [[nodiscard]] Task<void> {
 public:
  class promise_type : public TaskPromiseBase<void, promise_type> {
   public:
    using TaskPromiseBase<void, promise_type>::TaskPromiseBase;
    Task get_return_object() { return Task{this->outcome}; }
    void return_void() const {}
  };

  explicit Task(std::shared_ptr<Outcome<void>> taskOutcome) : outcome(std::move(taskOutcome)) {}
  static Task Done() {
    auto outcome = std::make_shared<Outcome<void>>();
    outcome->Complete();
    return Task{std::move(outcome)};
  }

  bool IsDone() const { return outcome->IsDone(); }
  std::exception_ptr Error() const { return outcome->Error(); }
  void Result() const { outcome->Get(); }
  void Forget() const {}

  TaskAwaiter<void> operator co_await() const { return TaskAwaiter<void>{outcome}; }
  const std::shared_ptr<Outcome<void>>& GetOutcome() const { return outcome; }

 protected:
  std::shared_ptr<Outcome<void>> outcome;
};

// A flow that runs over many frames and can be stopped from outside. Its first step runs inside the call.
class Routine : public Task<void> {
 public:
  class promise_type : public TaskPromiseBase<void, promise_type> {
   public:
    using TaskPromiseBase<void, promise_type>::TaskPromiseBase;
    Routine get_return_object() { return Routine{this->outcome}; }
    void return_void() const {}
  };

  // Nothing under way.
  Routine() : Task<void>(Task<void>::Done()) {}
  explicit Routine(std::shared_ptr<Outcome<void>> routineOutcome) : Task<void>(std::move(routineOutcome)) {}

  // Unwinds the routine where it waits.
  void Stop() const {
    if (outcome->coroutine) outcome->coroutine->End();
  }
};

// Gives a task its outcome by hand, on the main thread. Destroyed without an outcome, it cancels the task.
template <class T = void>
class TaskSource {
 public:
  TaskSource() = default;
  TaskSource(TaskSource&&) = default;
  TaskSource& operator=(TaskSource&&) = delete;
  ~TaskSource() {
    if (outcome && !outcome->IsDone()) OutcomeBase::Cancel(outcome);
  }

  Task<T> GetTask() const { return Task<T>{outcome}; }
  bool IsDone() const { return outcome->IsDone(); }

  // Each returns false, and changes nothing, once there is an outcome.
  template <class... Value>
  bool TrySetResult(Value&&... value) {
    if (outcome->IsDone()) return false;
    const auto kept = outcome;
    if constexpr (!std::is_void_v<T>) kept->SetValue(T(std::forward<Value>(value)...));
    kept->Complete();
    return true;
  }
  bool TrySetError(std::exception_ptr error) {
    if (outcome->IsDone()) return false;
    const auto kept = outcome;
    kept->Complete(std::move(error));
    return true;
  }
  bool TryCancel() { return TrySetError(std::make_exception_ptr(Cancelled{})); }

  template <class... Value>
  void SetResult(Value&&... value) {
    if (!TrySetResult(std::forward<Value>(value)...)) throw Error("The task already has an outcome");
  }
  void SetError(std::exception_ptr error) {
    if (!TrySetError(std::move(error))) throw Error("The task already has an outcome");
  }

 private:
  std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();
};

// co_await NextFrame(): goes on in the next frame.
class NextFrame {
 public:
  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> handle) {
    waiter.Start(handle.promise());
    MainLoop::Current().WaitForNextFrame(waiter);
  }
  void await_resume() const {}

 private:
  WaitingCoroutine waiter;
};

// co_await EndOfFrame(): goes on after updates and layout of this frame.
class EndOfFrame {
 public:
  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> handle) {
    waiter.Start(handle.promise());
    MainLoop::Current().WaitForEndOfFrame(waiter);
  }
  void await_resume() const {}

 private:
  WaitingCoroutine waiter;
};

// The common part of Seconds and RealSeconds. A wait of 0 seconds ends in the next frame.
class TimeWait {
 public:
  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> handle) {
    waiter.Start(handle.promise());
    MainLoop::Current().WaitFor(waiter, seconds, kind);
  }
  void await_resume() const {}

 protected:
  TimeWait(double waitSeconds, MainLoop::TimeKind timeKind) : seconds(waitSeconds), kind(timeKind) {}

 private:
  class TimedCoroutine final : public MainLoop::TimedWaiter {
   public:
    void Start(Coroutine& coroutine) { waiting = &coroutine; }

   private:
    void Fire() override { waiting->Resume(); }
    Coroutine* waiting = nullptr;
  };

  double seconds;
  MainLoop::TimeKind kind;
  TimedCoroutine waiter;
};

// co_await Seconds(0.25): game time, which stands still while the game's time scale is 0.
class Seconds : public TimeWait {
 public:
  explicit Seconds(double seconds) : TimeWait(seconds, MainLoop::TimeKind::Scaled) {}
};

// co_await RealSeconds(0.25)
class RealSeconds : public TimeWait {
 public:
  explicit RealSeconds(double seconds) : TimeWait(seconds, MainLoop::TimeKind::Real) {}
};

// Runs `work` after some real time, in the next frame at the earliest. Dies with its owner; Stop() calls it off.
Routine CallAfter(Owner& owner, double seconds, std::function<void()> work);

// Returns the index of the first task that is done; the others go on.
Task<std::size_t> WhenAny(Owner& owner, std::vector<Task<>> tasks);
// Ends when all are done; then throws the first error in the order of the list.
Task<> WhenAll(Owner& owner, std::vector<Task<>> tasks);

// Runs `work` on a thread of its own and returns the result on the main thread. `work` must not touch the main thread's
// objects. It can't be stopped: it goes on even if nobody waits for the result any more.
template <class Work>
auto RunInBackground(Work work) -> Task<std::invoke_result_t<Work>> {
  using Result = std::invoke_result_t<Work>;
  auto source = std::make_shared<TaskSource<Result>>();
  Task<Result> task = source->GetTask();
  MainLoop::Current().StartInBackground([source = std::move(source), work = std::move(work)]() mutable {
    std::function<void()> finish;
    try {
      if constexpr (std::is_void_v<Result>) {
        work();
        finish = [source] { source->TrySetResult(); };
      } else {
        auto result = std::make_shared<Result>(work());
        finish = [source, result] { source->TrySetResult(std::move(*result)); };
      }
    } catch (...) {
      finish = [source, error = std::current_exception()] { source->TrySetError(error); };
    }
    return finish;
  });
  return task;
}

}  // namespace base
