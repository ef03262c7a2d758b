#include "automation/demo_loop_runner.h"

#include <fmt/chrono.h>

#include "automation/error_watch.h"

namespace automation {
namespace {

std::string ToResultLine(const LogEntry& entry) {
  const auto timeOfDay = entry.Time - std::chrono::floor<std::chrono::days>(entry.Time);
  return fmt::format("[{:%H:%M:%S}] {}\n", std::chrono::floor<std::chrono::milliseconds>(timeOfDay), entry.Message);
}

}  // namespace

DemoLoopRunner::DemoLoopRunner(IGameLoopManager& gameLoopManager, const base::Container& app, std::string scene)
    : manager(gameLoopManager), concreteTester(app, std::move(scene)), scenarioId(gameLoopManager.Scenario()) {
  if (scenarioId < 0) return;
  tester = &concreteTester;
  concreteTester.AddLogger([this](const LogEntry& entry) { manager.LogToResults(ToResultLine(entry)); });
  Run().Forget();
}

base::Task<> DemoLoopRunner::Run() {
  tester->Log("Start");
  const base::Duration deadline = tester->GetClock().SinceStart() + LookupTime;
  while (!scenario && tester->GetClock().SinceStart() < deadline) {
    co_await base::NextFrame();
    scenario = CreateScenario();
  }
  if (!scenario) {
    tester->Log(fmt::format("Test scenario {} is missing", scenarioId));
    Complete();
    co_return;
  }
  co_await Play();
}

base::Task<> DemoLoopRunner::Play() {
  std::optional<ErrorWatch> errors{std::in_place, *tester};
  const auto& played = *scenario;
  tester->Log(fmt::format("Starting Demo Loop test scenario '{}' performed by '{}' class", scenarioId,
                          base::ReadableName(typeid(played))));
  std::exception_ptr failure;
  try {
    co_await scenario->Run(*tester);
  } catch (...) {
    failure = std::current_exception();
  }
  const bool hasSeenError = errors->HasSeenError();
  errors.reset();
  if (failure) {
    tester->Log("Failed due to exception:");
    tester->Log(base::MessageOf(failure));
    tester->Log("::FAILED::");
  } else if (!hasSeenError) {
    tester->Log("::PASSED::");
  }
  tester->Log(fmt::format("Stopping Demo Loop test scenario '{}'", scenarioId));
  Complete();
  if (failure) std::rethrow_exception(failure);
}

std::unique_ptr<ITestScenario> DemoLoopRunner::CreateScenario() const {
  if (!scenarios) return nullptr;
  const auto found = scenarios->find(scenarioId);
  return found == scenarios->end() ? nullptr : found->second();
}

void DemoLoopRunner::Complete() {
  tester = nullptr;
  manager.NotifyHarnessTestIsComplete();
}

}  // namespace automation
