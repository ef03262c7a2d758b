#pragma once

#include <functional>
#include <vector>

#include "base/task.h"
#include "statechart/fsm.h"

namespace foundation {

// Runs routines and keeps track of them, so that all can be stopped when the scene ends or the app reloads.
//   coroutineProvider->StartCoroutine([this] { return ShowHints(); });
class ICoroutineProvider {
 public:
  virtual ~ICoroutineProvider() = default;
  virtual base::Routine StartCoroutine(const std::function<base::Routine()>& routine) = 0;
  virtual void StopCoroutine(const base::Routine& routine) = 0;
  virtual void StopAllCoroutines() = 0;
};

// Serves both the services and the statecharts.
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
