#pragma once

#include "base/time.h"

namespace base {

// The one source of time: frame time, time since start, time of day. Tests replace it with a SteppedClock.
class Clock {
 public:
  virtual ~Clock() = default;

  virtual TimePoint UtcNow() const = 0;
  // Monotonic, and goes on while the machine sleeps.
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

// The service's time of day: taken from a reply, then kept up to date by the device's clock. Slower replies are less
// exact: they replace it only if the two contradict each other, since the service's clock was corrected then. Before
// the first reply, it is the device's UTC time.
class ServerClock {
 public:
  static constexpr Duration MaxError = std::chrono::seconds{2};

  explicit ServerClock(const Clock& deviceClock) : clock(&deviceClock) {}

  TimePoint UtcServer() const;
  // `error` is how long the call that brought `serverTime` took.
  void SeedUtcServer(TimePoint serverTime, Duration error);
  // At a game table, UtcServer() follows the table's own clock until LeaveTable(). That clock is never corrected, so a
  // turn ends when its player was told it would. `stepTime` is the time stamp of a message from the table.
  void FollowTable(TimePoint stepTime);
  void LeaveTable() {
    tableUtcAtStart.reset();
    lateSince.reset();
  }
  // Goes back to the device's time. Error() stays, so a less exact reply counts only if it contradicts that time.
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
  // Since when every step has been late.
  std::optional<Duration> lateSince;
};

}  // namespace base
