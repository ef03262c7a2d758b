#pragma once

#include "automation/scenario.h"

namespace automation {

// The harness that starts the app to have a scenario played.
class IGameLoopManager {
 public:
  virtual ~IGameLoopManager() = default;
  // Negative when the app was started for a person to play.
  virtual int Scenario() const = 0;
  // From any thread.
  virtual void LogToResults(std::string_view text) = 0;
  virtual void NotifyHarnessTestIsComplete() = 0;
};

// Plays the scenario that the app was started with, as soon as the game's scene is there, and reports how it went. It
// lives as long as the app; the scenes come and go.
class DemoLoopRunner final : public interfaces::IDemoLoopRunner, public base::Owner {
 public:
  DemoLoopRunner(IGameLoopManager& gameLoopManager, const base::Container& app, std::string scene);

  // Null unless a scenario is wanted or running.
  interfaces::ITester* Tester() const override { return tester; }
  // What the loaded scene offers; null when it ends.
  void SetScenarios(const TestScenarios* loadedScenarios) { scenarios = loadedScenarios; }

 private:
  static constexpr base::Duration LookupTime = std::chrono::minutes{1};

  base::Task<> Run();
  base::Task<> Play();
  std::unique_ptr<ITestScenario> CreateScenario() const;
  void Complete();

  IGameLoopManager& manager;
  RunTimeTester concreteTester;
  RunTimeTester* tester = nullptr;
  int scenarioId;
  const TestScenarios* scenarios = nullptr;
  std::unique_ptr<ITestScenario> scenario;
};

}  // namespace automation
