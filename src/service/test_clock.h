#pragma once

#include <atomic>
#include <memory>

#include "base/clock.h"

namespace service {

// One time for an app and its service, which read it on threads of their own. It stands still until it is stepped.
class SharedClock : public base::Clock {
 public:
  base::TimePoint UtcNow() const override { return start + SinceStart() + ahead->load(); }
  base::Duration SinceStart() const override { return *sinceStart; }
  base::Duration UtcOffset() const override { return {}; }
  void Step(base::Duration step) { *sinceStart = SinceStart() + step; }
  // Somebody sets the device's clock wrong, or right again.
  void SetAhead(base::Duration error) { *ahead = error; }

 private:
  base::TimePoint start = base::FromUnixMilliseconds(1'790'000'000'000);
  // Copies show the same time.
  std::shared_ptr<std::atomic<base::Duration>> sinceStart = std::make_shared<std::atomic<base::Duration>>();
  std::shared_ptr<std::atomic<base::Duration>> ahead = std::make_shared<std::atomic<base::Duration>>();
};

}  // namespace service
