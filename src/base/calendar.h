#pragma once

#include <chrono>

#include "base/time.h"

namespace base {

// The same time of day on the next such weekday: a week later if `from` is that weekday.
inline TimePoint Next(TimePoint from, std::chrono::weekday dayOfWeek) {
  const std::chrono::weekday today{std::chrono::floor<std::chrono::days>(from)};
  const std::chrono::days ahead = dayOfWeek - today;
  return from + (ahead.count() == 0 ? std::chrono::days{7} : ahead);
}

}  // namespace base
