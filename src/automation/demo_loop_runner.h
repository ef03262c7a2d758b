#pragma once

#include "automation/scenario.h"

namespace automation {

// Whoever started the app to have a scenario played.
class IGameLoopManager {
 public:
  virtual ~IGameLoopManager() = default;
  // Negative when the app was started to be played by a person.
  virtual int Scenario() const = 0;
  // From any thread.
  virtual void LogToResults(std::string_view text) = 0;
  virtual void NotifyHarnessTestIsComplete() = 0;
};

// Plays the scenario that the app was started with, once the game's scene is there, and says how it went. It lives as
// long as the app; the scenes come and go.
class DemoLoopRunner final : public interfaces::IDemoLoopRunner, public base::Owner {
 public:
  DemoLoopRunner(IGameLoopManager& gameLoopManager, const base::Container& app, std::string scene);

  // Set exactly while a scenario is wanted or runs.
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
