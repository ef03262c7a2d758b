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

// Checks the condition immediately, and again after each delay until it is true. Throws a TimeoutError when the time is
// up (-1: never), or when the condition itself throws.
Task<> WaitUntil(Owner& owner, std::function<bool()> condition, int delayMs = 25, int timeoutMs = -1);
Task<> WaitUntil(Owner& owner, std::function<Task<bool>()> condition, int delayMs = 25, int timeoutMs = -1);
Task<> WaitWhile(Owner& owner, std::function<bool()> condition, int delayMs = 25, int timeoutMs = -1);

// Runs `work` as soon as the task is done, even if it failed. Dies with its owner.
Routine CallAfter(Owner& owner, Task<> task, std::function<void()> work);

// Ends when the event is raised next, for example by a click.
Task<> WaitNextInvokeAsync(const Owner& owner, Event<>& event);

}  // namespace base
