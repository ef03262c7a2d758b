#include <gmock/gmock.h>

#include "automation/demo_loop_runner.h"
#include "automation/input.h"
#include "automation/play_mode_runner.h"
#include "automation/views.h"
#include "base/log.h"
#include "foundation/test_scene.h"

namespace automation {
namespace {

using namespace std::chrono_literals;
using testing::Contains;
using testing::ContainsRegex;
using testing::HasSubstr;
using testing::Not;

class AutomationTest : public testing::Test {
 protected:
  AutomationTest() {
    scene.Start();
    tester.AddLogger([this](const LogEntry& entry) { lines.push_back(entry.Message); });
  }

  engine::Button& AddButton(const std::string& name, engine::Vec2 place, engine::Vec2 size = {200, 100}) {
    engine::Node& node = scene.stage.GetRoot().AddChild(name);
    node.SetSize(size);
    node.SetLocalPosition(place);
    node.Add<engine::PointerArea>();
    return node.Add<engine::Button>();
  }
  // The error that the task ended with; empty when it succeeded.
  std::string Finish(const base::Task<>& task, double seconds = 30) {
    if (!scene.WaitUntil([&] { return task.IsDone(); }, seconds)) return "still running";
    return task.Error() ? base::MessageOf(task.Error()) : "";
  }

  foundation::TestScene scene;
  RunTimeTester tester{scene.container, "Skat"};
  std::vector<std::string> lines;
};

TEST_F(AutomationTest, ATimeoutEndsWhateverWaits) {
  const auto limit = tester.Timeout(5s);
  EXPECT_THAT(Finish(tester.WaitUntilTrueAsync([] { return false; })),
              HasSubstr("[TEST] Test timeout of 5.0s has elapsed"));
  EXPECT_THAT(Finish(tester.WaitUntilTrueAsync([] { return false; })), HasSubstr("elapsed"))
      << "nothing can wait any more";
}

TEST_F(AutomationTest, LongTimesAreEasyToRead) {
  const auto limit = tester.Timeout(1'234'500ms);
  const auto wait = tester.WaitUntilTrueAsync([] { return false; });
  scene.stage.Step(1235);
  EXPECT_THAT(Finish(wait), HasSubstr("timeout of 1,234.5s has"));
}

TEST_F(AutomationTest, PausedAndDisposedTimeoutsDoNotFire) {
  {
    const auto over = tester.Timeout(1s);
  }
  const auto limit = tester.Timeout(5s);
  EXPECT_EQ(Finish(tester.DelayAsync(10s, true)), "");
  EXPECT_EQ(Finish(tester.WaitUntilTrueAsync([] { return true; })), "");
  tester.ExtendTimeout(20s);
  EXPECT_EQ(Finish(tester.DelayAsync(10s)), "");
  int frames = 0;
  EXPECT_EQ(Finish(tester.WaitUntilTrueAsync([&] { return ++frames > 3; })), "");
}

TEST_F(AutomationTest, OnlyAButtonThatAFingerReachesIsPressed) {
  engine::Button& button = AddButton("Play", {0, 0});
  int clicks = 0;
  button.Clicked.Subscribe(tester, [&] { ++clicks; });
  EXPECT_EQ(Finish(ClickButton(tester, button)), "");
  EXPECT_EQ(clicks, 1);

  engine::Button& half = AddButton("HalfACover", {60, 0});
  EXPECT_EQ(Finish(ClickButton(tester, button)), "") << "its left side is free";
  half.GetNode().SetSize({600, 600});
  EXPECT_EQ(Finish(ClickButton(tester, button)), "Element not clickable");
  EXPECT_THAT(lines, Contains(HasSubstr("is obscured by")));
  half.GetNode().SetActive(false);

  engine::Button& inner = AddButton("Inner", {0, 0});
  inner.GetNode().SetParent(button.GetNode());
  EXPECT_EQ(Finish(ClickButton(tester, button)), "Element not clickable") << "a finger would press the one inside";
  const auto& area = *button.GetNode().Get<engine::PointerArea>();
  EXPECT_FALSE(GetRaycastClickResult(area).IsClickable) << "the same holds for cards and lists";
  inner.GetNode().SetActive(false);

  button.SetInteractable(false);
  EXPECT_EQ(Finish(ClickButton(tester, button)), "Element not clickable");
  EXPECT_THAT(lines, Contains(HasSubstr("Button is not interactable")));
  EXPECT_FALSE(CheckIsButtonClickable(&AddButton("Tiny", {500, 0}, {16, 100})).IsClickable);
  EXPECT_EQ(clicks, 2);
}

TEST_F(AutomationTest, AQueryWaitsForOneThatStays) {
  auto search = tester.GetComponentAsync<engine::Button>("Skat");
  scene.Wait(1);
  EXPECT_FALSE(search.IsDone());
  engine::Button& button = AddButton("Play", {0, 0});
  scene.Wait(0.1);
  ASSERT_TRUE(search.IsDone());
  EXPECT_EQ(search.Result().Get(), &button);

  AddButton("Other", {300, 0});
  auto ambiguous = tester.GetComponentAsync<engine::Button>("Skat");
  scene.Wait(0.1);
  ASSERT_TRUE(ambiguous.IsDone());
  EXPECT_THAT(base::MessageOf(ambiguous.Error()), HasSubstr("Expected only 1 but found 2 objects"));

  auto missing = tester.GetComponentAsync<engine::Button>("Romme", {}, 2s);
  scene.Wait(1.5);
  EXPECT_FALSE(missing.IsDone()) << "another game isn't loaded";
  scene.Wait(1);
  ASSERT_TRUE(missing.IsDone());
  EXPECT_FALSE(missing.Result());
}

TEST_F(AutomationTest, FlagsAreMockedOnceAndBeforeTheyAreRead) {
  tester.SetMockFeatureFlags({{"ff_Onboarding", true}});
  EXPECT_THROW(tester.SetMockFeatureFlags({}), base::Error);
  RunTimeTester late{scene.container, "Skat"};
  late.SealFeatureFlags();
  EXPECT_THROW(late.SetMockFeatureFlags({}), base::Error);
}

class Scenario final : public ITestScenario {
 public:
  explicit Scenario(std::function<void()> scenarioWork) : work(std::move(scenarioWork)) {}
  base::Task<> Run(RunTimeTester& tester) override {
    co_await tester.DelayAsync(1s);
    work();
  }

 private:
  std::function<void()> work;
};

// Has five seconds for something.
class HastyScenario final : public ITestScenario {
 public:
  using Work = std::function<base::Task<>(RunTimeTester&)>;
  explicit HastyScenario(Work scenarioWork) : work(std::move(scenarioWork)) {}
  base::Task<> Run(RunTimeTester& tester) override {
    const auto limit = tester.Timeout(5s);
    co_await work(tester);
  }

 private:
  Work work;
};

class Harness final : public IGameLoopManager {
 public:
  explicit Harness(int number) : scenario(number) {}
  int Scenario() const override { return scenario; }
  void LogToResults(std::string_view text) override { results += text; }
  void NotifyHarnessTestIsComplete() override { isComplete = true; }

  int scenario;
  std::string results;
  bool isComplete = false;
};

class RunnerTest : public AutomationTest {
 protected:
  std::string Play(std::function<void()> work, int number = 0) {
    return Play(TestScenarios{{0, [&] { return std::make_unique<Scenario>(work); }}}, number);
  }
  std::string PlayHastily(HastyScenario::Work work) {
    return Play(TestScenarios{{0, [&] { return std::make_unique<HastyScenario>(work); }}}, 0);
  }

 private:
  std::string Play(const TestScenarios& scenarios, int number) {
    Harness harness{number};
    DemoLoopRunner runner{harness, scene.container, "Skat"};
    EXPECT_EQ(runner.Tester() != nullptr, number >= 0);
    scene.Wait(5);
    runner.SetScenarios(&scenarios);
    EXPECT_EQ(scene.WaitUntil([&] { return harness.isComplete; }, 90), number >= 0);
    EXPECT_EQ(runner.Tester(), nullptr);
    return harness.results;
  }
};

TEST_F(RunnerTest, PassesOnlyWithoutAnyError) {
  EXPECT_THAT(Play([] {}), ContainsRegex(R"(\[..:..:..\.[0-9][0-9][0-9]\] ::PASSED::)"));
  struct {
    const char* what;
    std::function<void()> work;
  } const faults[] = {
      {"a failed scenario", [] { throw base::Error("No table"); }},
      {"an error in the log", [] { base::LogError("No picture"); }},
      {"an exception in the log", [] { base::LogException(std::make_exception_ptr(base::Error("No sound"))); }},
      {"an error on another thread", [] { std::thread([] { base::LogError("No answer"); }).join(); }},
  };
  for (const auto& fault : faults) {
    const std::string results = Play(fault.work);
    EXPECT_THAT(results, HasSubstr("::FAILED::")) << fault.what;
    EXPECT_THAT(results, Not(HasSubstr("::PASSED::"))) << fault.what;
  }
}

TEST_F(RunnerTest, WhatNeverComesEndsTheRunInTimeAndIsNamed) {
  AddButton("Play", {0, 0});
  AddButton("Cover", {0, 0}, {600, 600});
  struct {
    const char* what;
    HastyScenario::Work work;
    const char* message;
  } const cases[] = {
      {"a covered button",
       [](auto& tester) {
         return ClickButton<engine::Button>(tester, "Skat", "",
                                            [](auto& button) { return button.GetNode().GetName() == "Play"; });
       },
       "Play' is obscured by"},
      {"a view that never opens", [](auto& tester) { return ClickInView(tester, "Skat", "ShopScreen", "HomeButton"); },
       "automation_test.cpp"},
      {"a view that never closes",
       [](auto& tester) { return WaitUntilAllComponentsGoneAsync<engine::Button>(tester, "Skat"); },
       "Play' does not go away"},
  };
  for (const auto& missing : cases) {
    const double start = scene.stage.GetClock().UnscaledTime();
    const std::string results = PlayHastily(missing.work);
    EXPECT_THAT(results, HasSubstr("Test timeout of 5.0s has elapsed")) << missing.what;
    EXPECT_THAT(results, HasSubstr(missing.message)) << missing.what;
    EXPECT_THAT(results, HasSubstr("::FAILED::")) << missing.what;
    EXPECT_THAT(results, Not(HasSubstr("::PASSED::"))) << missing.what;
    EXPECT_LT(scene.stage.GetClock().UnscaledTime() - start, 15) << missing.what;
  }
}

TEST_F(RunnerTest, SaysWhenThereIsNoSuchScenarioAndIsAbsentWithoutOne) {
  const std::string results = Play([] {}, 7);
  EXPECT_THAT(results, HasSubstr("Test scenario 7 is missing"));
  EXPECT_THAT(results, Not(HasSubstr("::PASSED::")));
  EXPECT_EQ(Play([] {}, -1), "");
}

TEST_F(AutomationTest, AHarnessHearsOfFailuresAndOfLoggedErrors) {
  PlayModeRunner runner{tester};
  Scenario good{[] {}};
  EXPECT_EQ(Finish(runner.Run(good)), "");
  Scenario bad{[] { throw base::Error("No table"); }};
  EXPECT_EQ(Finish(runner.Run(bad)), "No table");
  EXPECT_THAT(lines, Contains(HasSubstr("base::Error: No table")));
  Scenario loud{[] { base::LogError("No picture"); }};
  EXPECT_THAT(Finish(runner.Run(loud)), HasSubstr("Errors were logged"));
}

}  // namespace
}  // namespace automation
