#pragma once

#include <functional>

#include "base/event.h"
#include "base/task.h"

namespace base {

// Something did not happen in time.
class TimeoutError : public Error {
 public:
  TimeoutError() : Error("The operation has timed out.") {}
};

// Ends when the condition is true, which is looked at once now and then again after each delay. Fails with a
// TimeoutError when the time is up, and at once when the condition fails. -1: no limit.
Task<> WaitUntil(Owner& owner, std::function<bool()> condition, int delayMs = 25, int timeoutMs = -1);
Task<> WaitUntil(Owner& owner, std::function<Task<bool>()> condition, int delayMs = 25, int timeoutMs = -1);
Task<> WaitWhile(Owner& owner, std::function<bool()> condition, int delayMs = 25, int timeoutMs = -1);

// Ends when the event is raised next, as a click.
Task<> WaitNextInvokeAsync(const Owner& owner, Event<>& event);

}  // namespace base
