#pragma once

#include <memory>

#include "base/container.h"
#include "foundation/main_thread_dispatcher.h"
#include "foundation/ui_system.h"
#include "statechart/fsm.h"

namespace foundation {

// Makes the charts that control the app. When one fails, a popup offers to reload, wherever the player is.
class IFsmFactory {
 public:
  virtual ~IFsmFactory() = default;
  // Built, but not started.
  virtual std::shared_ptr<statechart::IFsm> Create(const statechart::FsmCreateDelegate& createDelegate) = 0;
};

class FsmFactory final : public IFsmFactory, public base::Owner {
 public:
  std::shared_ptr<statechart::IFsm> Create(const statechart::FsmCreateDelegate& createDelegate) override;

 private:
  void OnTerminated(const statechart::FsmTerminateArgs& args);

  base::Inject<statechart::IFsmDomain> domain;
  base::Inject<statechart::IFsmCoroutineRunner> coroutineRunner;
  base::Inject<IUiSystem> uiSystem;
  base::Inject<IMainThreadDispatcher> mainThreadDispatcher;
  std::shared_ptr<statechart::IFsmLogger> logger;
};

}  // namespace foundation
