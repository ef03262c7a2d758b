#include "foundation/fsm_factory.h"

#include "base/log.h"
#include "foundation/engine_console_logger.h"
#include "foundation/error_reload_popup.h"

namespace foundation {

using statechart::FsmTerminationReason;

std::shared_ptr<statechart::IFsm> FsmFactory::Create(const statechart::FsmCreateDelegate& createDelegate) {
  auto fsm = domain->CreateFsm(createDelegate, &*coroutineRunner);
  if (!logger) logger = std::make_shared<EngineConsoleLogger>();
  fsm->GetTelemetry().AddLogger(logger);
  fsm->TerminateEvent.Subscribe(*this, [this](const statechart::FsmTerminateArgs& args) { OnTerminated(args); });
  return fsm;
}

// Called on the thread on which the chart failed.
void FsmFactory::OnTerminated(const statechart::FsmTerminateArgs& args) {
  mainThreadDispatcher->Post([this, exception = args.Exception, reason = args.Reason] {
    const std::string message = exception ? base::MessageOf(exception) : "a choice has no branch to take";
    const std::string text = "FSM has terminated due to: " + message;
    // Only these have to be logged here. All others also reach the code that triggered the chart, which logs them.
    const bool isUnseen = reason == FsmTerminationReason::AsyncDoActivity ||
                          reason == FsmTerminationReason::CoroutineMoveNext ||
                          reason == FsmTerminationReason::DoActivityCompletion;
    if (!exception) {
      base::LogError("{}", text);
    } else if (isUnseen) {
      base::LogException(exception);
    }
    uiSystem->Open(ErrorReloadPopup, ForegroundPopups, ErrorReloadPopupUiData{.ErrorText = text});
  });
}

}  // namespace foundation
