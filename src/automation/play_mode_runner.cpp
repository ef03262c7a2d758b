#include "automation/play_mode_runner.h"

#include "automation/error_watch.h"

namespace automation {

base::Routine PlayModeRunner::Run(ITestScenario& scenario) {
  const std::string name = base::ReadableName(typeid(scenario));
  const ErrorWatch errors{tester};
  tester.Log("Test scenario '" + name + "', is running...");
  std::exception_ptr failure;
  std::string kind;
  try {
    co_await scenario.Run(tester);
  } catch (const std::exception& error) {
    failure = std::current_exception();
    kind = base::ReadableName(typeid(error));
  }
  tester.Log("Test scenario '" + name + "', is completed");
  co_await tester.DelayAsync(std::chrono::seconds{1});
  if (failure) {
    tester.Log("Test scenario '" + name + "', " + kind + ": " + base::MessageOf(failure));
    std::rethrow_exception(failure);
  }
  if (errors.HasSeenError()) throw base::Error("Errors were logged while '" + name + "' ran");
}

}  // namespace automation
