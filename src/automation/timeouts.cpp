#include "automation/timeouts.h"

#include <algorithm>

namespace automation {

std::shared_ptr<Timeout::Limit> TimeoutManager::Add(base::Duration timeSpan, std::function<void()> elapsed) {
  return timeouts.emplace_back(std::make_shared<Timeout::Limit>(Now() + timeSpan, std::move(elapsed)));
}

void TimeoutManager::SetPaused(bool pause) {
  if (pause == pausedSince.has_value()) return;
  if (pause) {
    pausedSince = clock.SinceStart();
  } else {
    pausedTime += clock.SinceStart() - *pausedSince;
    pausedSince.reset();
  }
}

void TimeoutManager::Tick() {
  std::erase_if(timeouts, [](const auto& limit) { return limit->disposed; });
  const auto now = Now();
  const auto expired = std::ranges::find_if(timeouts, [&](const auto& limit) { return limit->expiration < now; });
  if (expired == timeouts.end()) return;
  const auto limit = *expired;
  timeouts.erase(expired);
  limit->elapsed();
}

base::Duration TimeoutManager::Now() const {
  const base::Duration running = pausedSince ? clock.SinceStart() - *pausedSince : base::Duration{};
  return clock.SinceStart() - pausedTime - running;
}

}  // namespace automation
