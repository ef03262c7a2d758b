#include "automation/input.h"

#include <random>

#include "engine/finger.h"
#include "engine/pointer.h"

namespace automation {
namespace {

constexpr base::Duration DragPause = std::chrono::milliseconds{100};

}  // namespace

engine::Button* FindButton(const engine::Component& view, std::string_view path) {
  const engine::Node* node = path.empty() ? &view.GetNode() : engine::FindSeen(view.GetNode(), path);
  return node ? node->Get<engine::Button>() : nullptr;
}

bool IsButtonReachable(RunTimeTester& tester, const engine::Component& view, const std::string& buttonName) {
  const engine::Button* button = FindButton(view, buttonName);
  const ClickableResult result = CheckIsButtonClickable(button);
  if (!result.IsClickable) {
    tester.SetHindrance(ExplainNotClickable(button ? &button->GetNode() : &view.GetNode(), result));
  }
  return result.IsClickable;
}

void LogNotClicked(const RunTimeTester& tester, base::Duration maxWaitTime, std::string_view button) {
  tester.Log(fmt::format("Can't click {}, not found or not clickable (wait time: {})", button,
                         base::FormatDuration(maxWaitTime)));
}

std::size_t ChooseAtRandom(std::size_t count) {
  static std::mt19937 random{std::random_device{}()};
  return std::uniform_int_distribution<std::size_t>{0, count - 1}(random);
}

base::Task<> ClickButton(RunTimeTester& tester, Found<engine::Button> button, base::Duration expectedSetActiveTime) {
  co_await tester.DelayAsync(ButtonClickDelay + expectedSetActiveTime);
  const ClickableResult result = CheckIsButtonClickable(button.Get());
  if (!result.IsClickable) HandleResultIsNotClickable(tester, button ? &button->GetNode() : nullptr, result);
  tester.Log("Clicking button: '" + GetObjectPath(button->GetNode()) + "'");
  button->Click();
}

base::Task<> ExecuteDragEvent(RunTimeTester& tester, engine::Vec2 start, engine::Vec2 target) {
  tester.GetPointer().Press(start);
  co_await tester.DelayAsync(DragPause);
  for (const engine::Vec2 place : engine::WayBetween(start, target)) {
    tester.GetPointer().Move(place);
    co_await tester.DelayAsync(std::chrono::milliseconds{10});
  }
  co_await tester.DelayAsync(DragPause);
  tester.GetPointer().Release(target);
}

base::Task<> WaitUntilComponentIsGoneAsync(RunTimeTester& tester, Found<engine::Component> component,
                                           Location awaitedAt) {
  tester.SetAwaited(awaitedAt);
  if (component) tester.SetHindrance("'" + GetObjectPath(component->GetNode()) + "' does not go away");
  co_await tester.WaitUntilTrueAsync([component] { return !component || !component->GetNode().IsActiveInHierarchy(); });
}

}  // namespace automation
