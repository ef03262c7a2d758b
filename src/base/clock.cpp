#include "base/clock.h"

#include <algorithm>
#include <time.h>

#include "base/log.h"

namespace base {
namespace {

Duration BootTime() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return std::chrono::duration_cast<Duration>(std::chrono::seconds{now.tv_sec} + std::chrono::nanoseconds{now.tv_nsec});
}

}  // namespace

void Clock::BeginFrame() {
  const Duration now = SinceStart();
  unscaledDelta = started ? static_cast<float>(ToSeconds(now - frameStart)) : 0.0f;
  scaledTime += static_cast<double>(DeltaTime());
  frameStart = now;
  started = true;
}

SystemClock::SystemClock() : start(BootTime()) {}

TimePoint SystemClock::UtcNow() const {
  return std::chrono::time_point_cast<Duration>(std::chrono::system_clock::now());
}

Duration SystemClock::SinceStart() const {
  return BootTime() - start;
}

Duration SystemClock::UtcOffset() const {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return std::chrono::seconds{local.tm_gmtoff};
}

std::int64_t ServerClock::MillisecondsSinceStart() const {
  const float seconds = static_cast<float>(ToSeconds(clock->SinceStart()));
  return static_cast<std::int64_t>(seconds * 1000.0f);
}

TimePoint ServerClock::UtcServer() const {
  if (tableUtcAtStart) return *tableUtcAtStart + clock->SinceStart();
  return UtcByAnchor();
}

TimePoint ServerClock::UtcByAnchor() const {
  if (!startupTimestampMs) return clock->UtcNow();
  return FromUnixMilliseconds(*startupTimestampMs + MillisecondsSinceStart());
}

void ServerClock::SeedUtcServer(TimePoint serverTime, Duration newError) {
  if (newError > MaxError) return;
  if (newError > error && std::chrono::abs(UtcByAnchor() - serverTime) <= error + newError) return;
  if (serverTime == NoTime) {
    LogWarning("Invalid serverTime");
    return;
  }
  const std::int64_t half = newError.count() / 10'000 / 2;
  startupTimestampMs = ToUnixMilliseconds(serverTime) - MillisecondsSinceStart() - half;
  error = newError;
}

void ServerClock::FollowTable(TimePoint stepTime) {
  if (stepTime == NoTime) return;
  const Duration sinceStart = clock->SinceStart();
  if (!tableUtcAtStart) tableUtcAtStart = FindNowNear(stepTime) - sinceStart;
  // A step never arrives before the time that it carries. So the largest offset yet, that of the least delayed step, is
  // the most exact.
  tableUtcAtStart = std::max(*tableUtcAtStart, stepTime - sinceStart);
  if (*tableUtcAtStart - (stepTime - sinceStart) <= MaxError) return lateSince.reset();
  // A slow connection delays a few steps and delivers them together. If steps stay late, the table's machine was
  // paused, and its clock with it.
  if (!lateSince) lateSince = sinceStart;
  if (sinceStart - *lateSince <= MaxError) return;
  LeaveTable();
  FollowTable(stepTime);
}

// The step may have been delayed on its way, so a clock that roughly agrees with it is more exact.
TimePoint ServerClock::FindNowNear(TimePoint stepTime) const {
  for (const TimePoint now : {UtcByAnchor(), clock->UtcNow()})
    if (std::chrono::abs(now - stepTime) <= MaxError) return now;
  return stepTime;
}

void ServerClock::Clear() {
  startupTimestampMs.reset();
  LeaveTable();
}

}  // namespace base
