#include "foundation/coroutine_provider.h"

#include <utility>

namespace foundation {

base::Routine CoroutineProvider::StartCoroutine(const std::function<base::Routine()>& routine) {
  std::erase_if(running, [](const base::Routine& other) { return other.IsDone(); });
  const base::Routine started = routine();
  if (!started.IsDone()) running.push_back(started);
  return started;
}

void CoroutineProvider::StopAllCoroutines() {
  // Routines that start while the others unwind are not stopped.
  for (const base::Routine& routine : std::exchange(running, {})) routine.Stop();
}

base::Routine DelayCoroutine(const base::Owner&, float delay, std::function<void()> onFinishAction) {
  co_await base::Seconds(delay);
  if (onFinishAction) onFinishAction();
}

}  // namespace foundation
