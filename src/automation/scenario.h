#pragma once

#include <functional>
#include <map>
#include <memory>

#include "automation/run_time_tester.h"

namespace automation {

// Something that can be played on the screens. It fails when its task does.
class ITestScenario : public base::Owner {
 public:
  virtual ~ITestScenario() = default;
  virtual base::Task<> Run(RunTimeTester& tester) = 0;
};

// The scenarios of a game, by their numbers; each run gets a new one.
using TestScenarios = std::map<int, std::function<std::unique_ptr<ITestScenario>()>>;

}  // namespace automation
