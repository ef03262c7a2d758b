#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stop_token>
#include <thread>
#include <type_traits>

#include "base/task.h"
#include "base/time.h"

namespace foundation {

namespace detail {
template <class T>
struct TaskResult {
  static constexpr bool IsTask = false;
  using type = T;
};
template <class T>
struct TaskResult<base::Task<T>> {
  static constexpr bool IsTask = true;
  using type = T;
};
}  // namespace detail

// Runs work on the main thread. If the main thread posts it and no other work waits, it runs at once, before Post()
// returns; otherwise in the next frame, in order. Work that still waits when the scene ends is dropped.
class IMainThreadDispatcher {
 public:
  using Action = std::function<void()>;
  static constexpr base::Duration MaxBlockTimeDefault = std::chrono::seconds{1};

  virtual ~IMainThreadDispatcher() = default;

  virtual void Post(Action action, bool forceAsync = false) = 0;
  // For work that must not outlive its owner; on the main thread only.
  virtual void Post(const base::Owner& owner, Action action, bool forceAsync = false) = 0;

  // Blocks a background thread until the main thread has run the action. Throws what the action threw, and Cancelled
  // when the main thread did not get to it in time. On the main thread it never blocks.
  virtual void Run(Action action, std::optional<base::Duration> maxBlockTime = {}) = 0;

  // Runs `function` on the main thread and returns a task for its result. If `function` returns a task itself, the
  // result is that task's. Fails with Cancelled if the token is stopped while `function` waits for its turn.
  template <class Function>
  auto RunAsync(Function function, std::stop_token cancellationToken = {}) {
    using Result = typename detail::TaskResult<std::invoke_result_t<Function>>::type;
    if (CanRunNow()) return Start(function);
    auto source = std::make_shared<base::TaskSource<Result>>();
    const base::Task<Result> task = source->GetTask();
    Post(
        [this, source = std::move(source), function = std::move(function), cancellationToken] {
          try {
            if (cancellationToken.stop_requested()) throw base::Cancelled{};
            HandOver(GetOwner(), Start(function), source).Forget();
          } catch (...) {
            source->TrySetError(std::current_exception());
            throw;
          }
        },
        true);
    return task;
  }

 protected:
  virtual bool CanRunNow() const = 0;
  // Owns the coroutines that wait for a task that `function` returned.
  virtual const base::Owner& GetOwner() const = 0;

 private:
  template <class Function>
  static auto Start(const Function& function) {
    using Returned = std::invoke_result_t<Function>;
    if constexpr (detail::TaskResult<Returned>::IsTask) {
      try {
        return function();
      } catch (...) {
        base::TaskSource<typename detail::TaskResult<Returned>::type> failed;
        failed.SetError(std::current_exception());
        return failed.GetTask();
      }
    } else if constexpr (std::is_void_v<Returned>) {
      function();
      return base::Task<>::Done();
    } else {
      return base::Task<Returned>::FromResult(function());
    }
  }

  template <class Result>
  static base::Task<> HandOver(const base::Owner&, base::Task<Result> task,
                               std::shared_ptr<base::TaskSource<Result>> source) {
    try {
      if constexpr (std::is_void_v<Result>) {
        co_await task;
        source->TrySetResult();
      } else {
        source->TrySetResult(co_await task);
      }
    } catch (...) {
      source->TrySetError(std::current_exception());
    }
  }
};

class MainThreadDispatcher final : public IMainThreadDispatcher, public base::Owner {
 public:
  // From here on the calling thread is the main thread; before, all work waits.
  void Initialize() { mainThreadId = std::this_thread::get_id(); }
  // Runs what waits, including what is added meanwhile.
  void Tick();

  bool IsCurrentThreadMain() const { return mainThreadId.load() == std::this_thread::get_id(); }

  void Post(Action action, bool forceAsync = false) override;
  void Post(const base::Owner& owner, Action action, bool forceAsync = false) override;
  void Run(Action action, std::optional<base::Duration> maxBlockTime = {}) override;

 private:
  bool CanRunNow() const override;
  const base::Owner& GetOwner() const override { return *this; }
  Action TakeNext();

  std::atomic<std::thread::id> mainThreadId;
  mutable std::mutex lock;
  std::deque<Action> queue;
};

}  // namespace foundation
