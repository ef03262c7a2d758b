#pragma once

#include <functional>
#include <map>
#include <memory>

#include "base/clock.h"

namespace service {

// Work that is due later. Dropping the alarm calls it off.
using Alarm = std::shared_ptr<std::function<void()>>;

class Alarms {
 public:
  explicit Alarms(const base::Clock& serviceClock) : clock(serviceClock) {}

  [[nodiscard]] Alarm After(base::Duration delay, std::function<void()> work);
  // Runs all that is due by now, in order of time. True when there was any.
  bool Ring();

 private:
  const base::Clock& clock;
  std::multimap<base::Duration, std::weak_ptr<std::function<void()>>> waiting;
};

}  // namespace service
