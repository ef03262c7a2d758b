#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/fsm_factory.h"
#include "interfaces/main_state.h"
#include "shell/start/boot_state.h"

namespace shell {

// The one flow of the app: its start, then the game.
class AppStateChart final {
 public:
  void Initialize();
  void Dispose();

 private:
  void SetupContainerState(const statechart::FsmCreateArgs& args);

  statechart::IFsmEvent* disposeStateChartEvent = nullptr;
  std::shared_ptr<statechart::IFsm> fsm;
  base::Inject<foundation::IFsmFactory> fsmFactory;
  base::Inject<BootState> bootState;
  base::Inject<interfaces::IMainState> mainState;
  base::Inject<backend::ITracker> tracker;
};

}  // namespace shell
