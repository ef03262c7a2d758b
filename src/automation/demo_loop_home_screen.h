#pragma once

#include "automation/scenario.h"

namespace automation {

// Once around the lobby, as a player on his first day: up to his first turn in a match, then shop, wheel and profile.
class DemoLoopHomeScreen final : public ITestScenario {
 public:
  // The game, by the name of its scene.
  explicit DemoLoopHomeScreen(std::string gameQuery) : query(std::move(gameQuery)) {}

  base::Task<> Run(RunTimeTester& tester) override;

 private:
  base::Task<> PlayAtAnyTable(RunTimeTester& tester);
  base::Task<> VisitShop(RunTimeTester& tester);
  base::Task<> VisitDailySpin(RunTimeTester& tester);
  base::Task<> VisitProfile(RunTimeTester& tester);
  base::Task<> WaitForHomeScreen(RunTimeTester& tester);

  const std::string query;
};

}  // namespace automation
