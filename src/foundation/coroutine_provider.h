#pragma once

#include <functional>
#include <vector>

#include "base/task.h"
#include "statechart/fsm.h"

namespace foundation {

// Runs the routines of those who may not stop them themselves. All end with the scene, and at once for a reload.
//   coroutineProvider->StartCoroutine([this] { return ShowHints(); });
class ICoroutineProvider {
 public:
  virtual ~ICoroutineProvider() = default;
  virtual base::Routine StartCoroutine(const std::function<base::Routine()>& routine) = 0;
  virtual void StopCoroutine(const base::Routine& routine) = 0;
  virtual void StopAllCoroutines() = 0;
};

// One for the services and for the statecharts' own work.
class CoroutineProvider final : public ICoroutineProvider, public statechart::IFsmCoroutineRunner {
 public:
  base::Routine StartCoroutine(const std::function<base::Routine()>& routine) override;
  void StopCoroutine(const base::Routine& routine) override { routine.Stop(); }
  void StopAllCoroutines() override;
  void Dispose() { StopAllCoroutines(); }

 private:
  std::vector<base::Routine> running;
};

// Calls `onFinishAction`, if there is one, after some game time.
base::Routine DelayCoroutine(const base::Owner& owner, float delay, std::function<void()> onFinishAction = {});

}  // namespace foundation
