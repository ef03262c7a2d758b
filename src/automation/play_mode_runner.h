#pragma once

#include "automation/scenario.h"

namespace automation {

// Plays a scenario for an outside harness, such as a test.
class PlayModeRunner final : public interfaces::IDemoLoopRunner, public base::Owner {
 public:
  explicit PlayModeRunner(RunTimeTester& runTimeTester) : tester(runTimeTester) {}

  interfaces::ITester* Tester() const override { return &tester; }
  // Ends a second after the scenario. Fails when the scenario fails, or when an error was logged meanwhile.
  base::Routine Run(ITestScenario& scenario);

 private:
  RunTimeTester& tester;
};

}  // namespace automation
