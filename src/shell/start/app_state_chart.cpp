#include "shell/start/app_state_chart.h"

namespace shell {

void AppStateChart::Initialize() {
  tracker->LoadingStep("InitializeApp");
  fsm = fsmFactory->Create([this](const statechart::FsmCreateArgs& args) { SetupContainerState(args); });
  fsm->GetTelemetry().SetLogCategory("AppStateChart");
  fsm->Start();
}

void AppStateChart::Dispose() {
  if (disposeStateChartEvent) disposeStateChartEvent->Trigger();
  fsm.reset();
}

void AppStateChart::SetupContainerState(const statechart::FsmCreateArgs& args) {
  disposeStateChartEvent = &args.Domain.CreateEvent();
  auto& app = args.Editor.State("AppState");
  args.Editor.Initial().Transition().Target(app);
  app.Event(*disposeStateChartEvent).Target(args.Editor.Final());

  auto& inside = app.Nest();
  auto& boot = inside.State("boot");
  auto& main = inside.State("main");
  bootState->SetupStateChart(boot.SubFsm());
  mainState->SetupStateChart(main.SubFsm());
  inside.Initial().Transition().Target(boot);
  boot.Transition().Target(main);
}

}  // namespace shell
