#pragma once

#include "automation/scenario.h"

namespace automation {

// Plays a scenario for an outside harness, such as a test.
class PlayModeRunner final : public interfaces::IDemoLoopRunner, public base::Owner {
 public:
  explicit PlayModeRunner(RunTimeTester& runTimeTester) : tester(runTimeTester) {}

  interfaces::ITester* Tester() const override { return &tester; }
  // Ends with the scenario, a second later, and fails with it; also when anything was logged as an error meanwhile.
  base::Routine Run(ITestScenario& scenario);

 private:
  RunTimeTester& tester;
};

}  // namespace automation
