#pragma once

#include "base/time.h"

namespace base {

// The one source of time: frame time, time since start, time of day. Tests replace it by a SteppedClock.
class Clock {
 public:
  virtual ~Clock() = default;

  virtual TimePoint UtcNow() const = 0;
  // Monotonic, counts while the machine sleeps.
  virtual Duration SinceStart() const = 0;
  virtual Duration UtcOffset() const = 0;

  // Called by the main loop at the start of each frame.
  void BeginFrame();

  float DeltaTime() const { return unscaledDelta * timeScale; }
  float UnscaledDeltaTime() const { return unscaledDelta; }
  // Seconds up to the current frame; the first of the two follows the time scale.
  double Time() const { return scaledTime; }
  double UnscaledTime() const { return ToSeconds(frameStart); }
  float TimeScale() const { return timeScale; }
  void SetTimeScale(float scale) { timeScale = scale; }

 private:
  Duration frameStart{};
  double scaledTime = 0;
  float unscaledDelta = 0;
  float timeScale = 1;
  bool started = false;
};

class SystemClock final : public Clock {
 public:
  SystemClock();
  TimePoint UtcNow() const override;
  Duration SinceStart() const override;
  Duration UtcOffset() const override;

 private:
  Duration start;
};

// Stands still until a test steps it.
class SteppedClock final : public Clock {
 public:
  explicit SteppedClock(TimePoint start = FromUnixMilliseconds(1'790'000'000'000)) : utcStart(start) {}
  TimePoint UtcNow() const override { return utcStart + sinceStart; }
  Duration SinceStart() const override { return sinceStart; }
  Duration UtcOffset() const override { return utcOffset; }

  void Step(Duration step) { sinceStart += step; }
  void SetUtcNow(TimePoint now) { utcStart = now - sinceStart; }
  void SetUtcOffset(Duration offset) { utcOffset = offset; }

 private:
  TimePoint utcStart;
  Duration sinceStart{};
  Duration utcOffset{};
};

// The time of day as the service sees it, anchored to the device's time since start.
// Each new anchor must be at least as exact as the one in force, unless both can't be right: then the service's own
// clock was put right. Until the first it is the device's own UTC time.
class ServerClock {
 public:
  static constexpr Duration MaxError = std::chrono::seconds{2};

  explicit ServerClock(const Clock& deviceClock) : clock(&deviceClock) {}

  TimePoint UtcServer() const;
  // `error` is the measured length of the exchange that brought `serverTime`.
  void SeedUtcServer(TimePoint serverTime, Duration error);
  // A table has a time of its own, which nobody puts right, so that turns end when their players were told. It is the
  // one that counts from the table's first step on until the player leaves.
  void FollowTable(TimePoint stepTime);
  void LeaveTable() {
    tableUtcAtStart.reset();
    lateSince.reset();
  }
  // Forgets the anchor, but not how exact it was.
  void Clear();

  Duration Error() const { return error; }
  std::optional<std::int64_t> StartupTimestampMs() const { return startupTimestampMs; }

 private:
  std::int64_t MillisecondsSinceStart() const;
  TimePoint UtcByAnchor() const;
  TimePoint FindNowNear(TimePoint stepTime) const;

  const Clock* clock;
  Duration error = Duration::max();
  std::optional<std::int64_t> startupTimestampMs;
  std::optional<TimePoint> tableUtcAtStart;
  // Since when no step came in time.
  std::optional<Duration> lateSince;
};

}  // namespace base
