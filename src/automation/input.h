#pragma once

#include "automation/clickability.h"
#include "automation/run_time_tester.h"

// What scenarios do with the screen. Each act first waits for its view, and fails when a finger could not reach it.
namespace automation {

inline constexpr base::Duration ButtonClickDelay = std::chrono::seconds{1};

base::Task<> ClickButton(RunTimeTester& tester, Found<engine::Button> button,
                         base::Duration expectedSetActiveTime = {});

// The button of that name in a view, or the view itself for an empty name.
engine::Button* FindButton(const engine::Component& view, std::string_view path);

// Whether a finger could press the button of that name in the view. The tester remembers what hinders it.
bool IsButtonReachable(RunTimeTester& tester, const engine::Component& view, const std::string& buttonName);

template <class T>
Predicate<T> HasClickable(RunTimeTester& tester, std::string buttonName, Predicate<T> predicate) {
  return [&tester, buttonName = std::move(buttonName), predicate = std::move(predicate)](T& view) {
    return (!predicate || predicate(view)) && IsButtonReachable(tester, view, buttonName);
  };
}

// The button of the one view of that class whose button can be pressed.
template <class T>
base::Task<> ClickButton(RunTimeTester& tester, std::string query, std::string buttonName, Predicate<T> predicate = {},
                         base::Duration expectedSetActiveTime = {},
                         std::source_location awaitedAt = std::source_location::current()) {
  const auto view = co_await tester.GetComponentAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), {}, awaitedAt);
  co_await ClickButton(tester, FindButton(*view, buttonName), expectedSetActiveTime);
}

// False when it doesn't show in time.
template <class T>
base::Task<bool> ClickOptionalButton(RunTimeTester& tester, std::string query, std::string buttonName,
                                     Predicate<T> predicate = {}, base::Duration maxWaitTime = std::chrono::seconds{2},
                                     std::source_location awaitedAt = std::source_location::current()) {
  const auto view = co_await tester.GetComponentAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), maxWaitTime, awaitedAt);
  if (!view) {
    tester.Log(fmt::format("Can't click the button, not found or not clickable (wait time: {})",
                           base::FormatDuration(maxWaitTime)));
    co_return false;
  }
  co_await ClickButton(tester, FindButton(*view, buttonName));
  co_return true;
}

std::size_t ChooseAtRandom(std::size_t count);

template <class T>
base::Task<> ClickRandomButton(RunTimeTester& tester, std::string query, std::string buttonName,
                               Predicate<T> predicate = {},
                               std::source_location awaitedAt = std::source_location::current()) {
  const auto views = co_await tester.GetAllComponentsAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), {}, awaitedAt);
  co_await ClickButton(tester, FindButton(*views[ChooseAtRandom(views.size())], buttonName));
}

template <class T>
base::Task<bool> ClickRandomOptionalButton(RunTimeTester& tester, std::string query, std::string buttonName,
                                           Predicate<T> predicate = {},
                                           base::Duration maxWaitTime = std::chrono::seconds{1}) {
  const auto views = co_await tester.GetAllComponentsAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), maxWaitTime);
  if (views.empty()) {
    tester.Log(fmt::format("Can't click a random button, not found or not clickable (wait time: {})",
                           base::FormatDuration(maxWaitTime)));
    co_return false;
  }
  co_await ClickButton(tester, FindButton(*views[ChooseAtRandom(views.size())], buttonName));
  co_return true;
}

// With the app's own pointer, at the pivot of the component.
base::Task<> ExecutePointerClick(RunTimeTester& tester, Found<engine::Component> source);
// Presses, moves and lets go, with a tenth of a second between.
base::Task<> ExecuteDragEvent(RunTimeTester& tester, Found<engine::Component> source, engine::Vec2 target);

template <class T>
base::Task<> TriggerPointerClickEvent(RunTimeTester& tester, std::string query, Predicate<T> predicate = {}) {
  const auto source = co_await tester.GetComponentAsync<T>(query, std::move(predicate));
  co_await ExecutePointerClick(tester, source.Get());
}

template <class T>
base::Task<> TriggerDragEvent(RunTimeTester& tester, std::string query, Predicate<T> predicate, engine::Vec2 target) {
  const auto source = co_await tester.GetComponentAsync<T>(query, std::move(predicate));
  co_await ExecuteDragEvent(tester, source.Get(), target);
}

template <class T, class Target>
base::Task<> TriggerDragEventOnto(RunTimeTester& tester, std::string query, Predicate<T> sourcePredicate,
                                  Predicate<Target> targetPredicate) {
  const auto source = co_await tester.GetComponentAsync<T>(query, std::move(sourcePredicate));
  const auto target = co_await tester.GetComponentAsync<Target>(query, std::move(targetPredicate));
  co_await ExecuteDragEvent(tester, source.Get(), target->GetNode().GetPosition());
}

// --- Waits for what goes away

base::Task<> WaitUntilComponentIsGoneAsync(RunTimeTester& tester, Found<engine::Component> component);

template <class T>
base::Task<> WaitUntilComponentIsGoneAsync(RunTimeTester& tester, std::string query) {
  const auto found = co_await tester.GetComponentAsync<T>(query, {}, std::chrono::milliseconds{100});
  co_await WaitUntilComponentIsGoneAsync(tester, found.Get());
}

}  // namespace automation
