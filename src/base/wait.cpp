#include "base/wait.h"

namespace base {
namespace {

Routine Poll(const Owner&, std::function<Task<bool>()> condition, double delay) {
  while (!co_await condition()) co_await RealSeconds(delay);
}

Routine Sleep(const Owner&, double seconds) {
  co_await RealSeconds(seconds);
}

// Stops the routine when WaitUntil() ends, however that happens.
struct StopAtEnd {
  const Routine& routine;
  ~StopAtEnd() { routine.Stop(); }
};

}  // namespace

Task<> WaitUntil(Owner& owner, std::function<Task<bool>()> condition, int delayMs, int timeoutMs) {
  const Routine poll = Poll(owner, std::move(condition), delayMs / 1000.0);
  const StopAtEnd endPoll{poll};
  const Routine limit = timeoutMs < 0 || poll.IsDone() ? Routine{} : Sleep(owner, timeoutMs / 1000.0);
  const StopAtEnd endLimit{limit};
  std::vector<Task<>> first{poll};
  if (timeoutMs >= 0) first.push_back(limit);
  co_await WhenAny(owner, std::move(first));
  if (!poll.IsDone() || poll.Error()) throw TimeoutError{};
}

Task<> WaitUntil(Owner& owner, std::function<bool()> condition, int delayMs, int timeoutMs) {
  return WaitUntil(
      owner, [condition = std::move(condition)] { return Task<bool>::FromResult(condition()); }, delayMs, timeoutMs);
}

Task<> WaitWhile(Owner& owner, std::function<bool()> condition, int delayMs, int timeoutMs) {
  return WaitUntil(owner, [condition = std::move(condition)] { return !condition(); }, delayMs, timeoutMs);
}

Routine CallAfter(Owner& owner, Task<> task, std::function<void()> work) {
  // Waiting for the task itself would throw its error.
  co_await WhenAny(owner, {std::move(task)});
  work();
}

Task<> WaitNextInvokeAsync(const Owner&, Event<>& event) {
  class Listener : public Owner {};
  const auto raised = std::make_shared<TaskSource<>>();
  const Listener listener;
  event.Subscribe(listener, [raised] { raised->TrySetResult(); });
  co_await raised->GetTask();
}

}  // namespace base
