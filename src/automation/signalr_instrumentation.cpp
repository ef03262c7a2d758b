#include "automation/signalr_instrumentation.h"

namespace automation {

base::Task<> SignalRInstrumentation::Record(base::Task<> invocation) {
  Measure(invocation).Forget();
  return invocation;
}

base::Task<> SignalRInstrumentation::Measure(base::Task<> invocation) {
  const base::Clock& clock = base::MainLoop::Current().GetClock();
  const base::Duration start = clock.SinceStart();
  try {
    co_await invocation;
  } catch (...) {
    Exceptions.push_back(std::current_exception());
    TellError();
    co_return;
  }
  const auto latency = std::chrono::duration_cast<std::chrono::milliseconds>(clock.SinceStart() - start);
  Latencies.push_back(static_cast<int>(latency.count()));
}

void SignalRInstrumentation::RecordError(std::string errorMessage) {
  ErrorMessages.push_back(std::move(errorMessage));
  TellError();
}

}  // namespace automation
