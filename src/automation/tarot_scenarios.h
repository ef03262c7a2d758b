#pragma once

#include "automation/scenario.h"

// What only Tarot has in its scenarios.
namespace automation {

// Does the app start, and let a new player into its lobby?
class TarotDemoLoop final : public ITestScenario {
 public:
  base::Task<> Run(RunTimeTester& tester) override;
};

}  // namespace automation
