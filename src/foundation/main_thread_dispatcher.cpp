#include "foundation/main_thread_dispatcher.h"

#include <future>

#include "base/log.h"

namespace foundation {
namespace {

// Tells posted work whether its owner still lives.
class OwnerWatch final : public base::Owned {
 public:
  explicit OwnerWatch(const base::Owner& owner) : Owned(owner) {}
  bool OwnerLives() const { return lives; }

 private:
  void OnOwnerEnded() override { lives = false; }
  bool lives = true;
};

// What a blocked thread and the main thread share.
struct BlockingCall {
  std::atomic<bool> gaveUp = false;
  std::promise<void> finished;
};

}  // namespace

bool MainThreadDispatcher::CanRunNow() const {
  if (!IsCurrentThreadMain()) return false;
  const std::lock_guard guard{lock};
  return queue.empty();
}

void MainThreadDispatcher::Post(Action action, bool forceAsync) {
  if (!action) return;
  if (!forceAsync && CanRunNow()) return action();
  const std::lock_guard guard{lock};
  queue.push_back(std::move(action));
}

void MainThreadDispatcher::Post(const base::Owner& owner, Action action, bool forceAsync) {
  if (!action) return;
  if (!forceAsync && CanRunNow()) return action();
  Post(
      [watch = std::make_shared<OwnerWatch>(owner), action = std::move(action)] {
        if (watch->OwnerLives()) action();
      },
      true);
}

void MainThreadDispatcher::Run(Action action, std::optional<base::Duration> maxBlockTime) {
  if (IsCurrentThreadMain()) return Post(std::move(action));

  const auto call = std::make_shared<BlockingCall>();
  auto finished = call->finished.get_future();
  Post([call, action = std::move(action)] {
    if (call->gaveUp) return;
    try {
      action();
      call->finished.set_value();
    } catch (...) {
      call->finished.set_exception(std::current_exception());
      throw;
    }
  });
  if (finished.wait_for(maxBlockTime.value_or(MaxBlockTimeDefault)) != std::future_status::ready) {
    call->gaveUp = true;
    throw base::Cancelled{"The main thread did not answer in time"};
  }
  finished.get();
}

MainThreadDispatcher::Action MainThreadDispatcher::TakeNext() {
  const std::lock_guard guard{lock};
  if (queue.empty()) return {};
  Action next = std::move(queue.front());
  queue.pop_front();
  return next;
}

void MainThreadDispatcher::Tick() {
  while (const Action action = TakeNext()) base::RunLogged(action);
}

}  // namespace foundation
