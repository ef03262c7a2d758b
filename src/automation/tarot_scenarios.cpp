#include "automation/tarot_scenarios.h"

#include "automation/shared_steps.h"
#include "automation/views.h"

namespace automation {

using namespace std::chrono_literals;

base::Task<> TarotDemoLoop::Run(RunTimeTester& tester) {
  const std::string query = "Tarot";
  const auto budget = tester.Timeout(3min);
  co_await WaitLoadingToFinish(tester, query);
  co_await CompleteLogin(tester, query);
  // Pressing the button does not prove that the sign-in works.
  tester.Log("Wait for home screen");
  co_await WaitForView(tester, query, "HomeScreen");
}

}  // namespace automation
