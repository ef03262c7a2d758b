#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/clock.h"

namespace automation {

// A time limit for a piece of work. Destroying it calls the limit off.
class Timeout {
 public:
  // Shared, since a limit may be looked at, and lengthened, after it was called off.
  struct Limit {
    // Time since start, without the pauses.
    base::Duration expiration{};
    std::function<void()> elapsed;
    bool disposed = false;
  };

  explicit Timeout(std::shared_ptr<Limit> sharedLimit) : limit(std::move(sharedLimit)) {}
  Timeout(Timeout&&) = default;
  Timeout& operator=(Timeout&&) = delete;
  ~Timeout() {
    if (limit) limit->disposed = true;
  }
  void AddTime(base::Duration addition) { limit->expiration += addition; }

 private:
  std::shared_ptr<Limit> limit;
};

// Looks at the time-outs once a frame. Paused time counts for none of them.
class TimeoutManager {
 public:
  explicit TimeoutManager(const base::Clock& managerClock) : clock(managerClock) {}

  std::shared_ptr<Timeout::Limit> Add(base::Duration timeSpan, std::function<void()> elapsed);
  void SetPaused(bool pause);
  // At most one fires at each call, the one made first.
  void Tick();

 private:
  base::Duration Now() const;

  const base::Clock& clock;
  std::vector<std::shared_ptr<Timeout::Limit>> timeouts;
  base::Duration pausedTime{};
  std::optional<base::Duration> pausedSince;
};

}  // namespace automation
