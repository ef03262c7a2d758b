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

// Clicks the button in the only view of that class where it can be pressed.
template <class T>
base::Task<> ClickButton(RunTimeTester& tester, std::string query, std::string buttonName, Predicate<T> predicate = {},
                         base::Duration expectedSetActiveTime = {}, Location awaitedAt = Location::current()) {
  const auto view = co_await tester.GetComponentAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), {}, awaitedAt);
  co_await ClickButton(tester, FindButton(*view, buttonName), expectedSetActiveTime);
}

// Tells the log that an optional button was not pressed.
void LogNotClicked(const RunTimeTester& tester, base::Duration maxWaitTime, std::string_view button = "the button");

// False when it doesn't show in time.
template <class T>
base::Task<bool> ClickOptionalButton(RunTimeTester& tester, std::string query, std::string buttonName,
                                     Predicate<T> predicate = {}, base::Duration maxWaitTime = std::chrono::seconds{2},
                                     Location awaitedAt = Location::current()) {
  const auto view = co_await tester.GetComponentAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), maxWaitTime, awaitedAt);
  if (!view) {
    LogNotClicked(tester, maxWaitTime);
    co_return false;
  }
  co_await ClickButton(tester, FindButton(*view, buttonName));
  co_return true;
}

std::size_t ChooseAtRandom(std::size_t count);

template <class T>
base::Task<> ClickRandomButton(RunTimeTester& tester, std::string query, std::string buttonName,
                               Predicate<T> predicate = {}, Location awaitedAt = Location::current()) {
  const auto views = co_await tester.GetAllComponentsAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), {}, awaitedAt);
  co_await ClickButton(tester, FindButton(*views[ChooseAtRandom(views.size())], buttonName));
}

template <class T>
base::Task<bool> ClickRandomOptionalButton(RunTimeTester& tester, std::string query, std::string buttonName,
                                           Predicate<T> predicate = {},
                                           base::Duration maxWaitTime = std::chrono::seconds{1},
                                           Location awaitedAt = Location::current()) {
  const auto views = co_await tester.GetAllComponentsAsync<T>(
      query, HasClickable<T>(tester, buttonName, std::move(predicate)), maxWaitTime, awaitedAt);
  if (views.empty()) {
    LogNotClicked(tester, maxWaitTime, "a random button");
    co_return false;
  }
  co_await ClickButton(tester, FindButton(*views[ChooseAtRandom(views.size())], buttonName));
  co_return true;
}

// --- With the app's own pointer, at the pivot of the component or wherever a finger reaches it

// Throws when no finger reaches it.
template <class T>
engine::Vec2 GetReachablePlace(const RunTimeTester& tester, const Found<T>& source) {
  const ClickableResult result = source ? GetRaycastClickResult(*source) : ClickableResult{};
  if (!result.IsClickable) HandleResultIsNotClickable(tester, source ? &source->GetNode() : nullptr, result);
  return result.Place;
}

template <class T>
void ExecutePointerClick(const RunTimeTester& tester, const Found<T>& source) {
  tester.GetFinger().Tap(GetReachablePlace(tester, source));
}

// For cards and lists alike. The finger rests for a moment at both ends, so that nothing is thrown.
base::Task<> ExecuteDragEvent(RunTimeTester& tester, engine::Vec2 start, engine::Vec2 target);

template <class T>
base::Task<> TriggerPointerClickEvent(RunTimeTester& tester, std::string query, Predicate<T> predicate = {},
                                      Location awaitedAt = Location::current()) {
  ExecutePointerClick(tester, co_await tester.GetComponentAsync<T>(query, std::move(predicate), {}, awaitedAt));
}

template <class T>
base::Task<> TriggerDragEvent(RunTimeTester& tester, std::string query, Predicate<T> predicate, engine::Vec2 target,
                              Location awaitedAt = Location::current()) {
  const auto source = co_await tester.GetComponentAsync<T>(query, std::move(predicate), {}, awaitedAt);
  co_await ExecuteDragEvent(tester, GetReachablePlace(tester, source), target);
}

// --- Places to drag something to

template <class T>
base::Task<engine::Vec2> GetPos(RunTimeTester& tester, std::string query, Predicate<T> predicate = {},
                                Location awaitedAt = Location::current()) {
  const auto found = co_await tester.GetComponentAsync<T>(query, std::move(predicate), {}, awaitedAt);
  co_return found->GetNode().GetPosition();
}

// In the middle between two things.
template <class T, class Target>
base::Task<engine::Vec2> GetMidPos(RunTimeTester& tester, std::string query, Predicate<T> sourcePredicate,
                                   Predicate<Target> targetPredicate, Location awaitedAt = Location::current()) {
  const engine::Vec2 source = co_await GetPos<T>(tester, query, std::move(sourcePredicate), awaitedAt);
  const engine::Vec2 target = co_await GetPos<Target>(tester, query, std::move(targetPredicate), awaitedAt);
  co_return (source + target) * 0.5f;
}

// --- Waits for what goes away

base::Task<> WaitUntilComponentIsGoneAsync(RunTimeTester& tester, Found<engine::Component> component,
                                           Location awaitedAt = Location::current());

template <class T>
base::Task<> WaitUntilComponentIsGoneAsync(RunTimeTester& tester, std::string query,
                                           Location awaitedAt = Location::current()) {
  const auto found = co_await tester.GetComponentAsync<T>(query, {}, std::chrono::milliseconds{100}, awaitedAt);
  co_await WaitUntilComponentIsGoneAsync(tester, found.Get(), awaitedAt);
}

template <class T>
base::Task<> WaitUntilAllComponentsGoneAsync(RunTimeTester& tester, std::string query,
                                             Location awaitedAt = Location::current()) {
  const auto found = co_await tester.GetAllComponentsAsync<T>(query, {}, std::chrono::milliseconds{100}, awaitedAt);
  for (const auto& component : found) co_await WaitUntilComponentIsGoneAsync(tester, component.Get(), awaitedAt);
}

// --- What a scenario expects

template <class T>
void Assert(const T& value, const T& expected) {
  if (value == expected) return;
  throw base::Error(
      fmt::format("Test failed. Expected value was not confirmed: {} does not equal {}", value, expected));
}

}  // namespace automation
