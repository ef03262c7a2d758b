#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// In steps of 100 ns, the precision with which times are sent.
using Duration = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

// A moment in UTC. A missing one is NoTime, which is written as 0001-01-01T00:00:00Z.
using TimePoint = std::chrono::time_point<std::chrono::system_clock, Duration>;

inline constexpr TimePoint NoTime{Duration{-621'355'968'000'000'000}};

constexpr Duration FromSeconds(double seconds) {
  return Duration{static_cast<std::int64_t>(seconds * 1e7)};
}
constexpr double ToSeconds(Duration duration) {
  return static_cast<double>(duration.count()) / 1e7;
}

constexpr std::int64_t ToUnixMilliseconds(TimePoint time) {
  return time.time_since_epoch().count() / 10'000;
}
constexpr TimePoint FromUnixMilliseconds(std::int64_t milliseconds) {
  return TimePoint{Duration{milliseconds * 10'000}};
}

// "2026-01-31T08:15:00.1234567Z"; the fraction only where there is one, without trailing zeros.
std::string FormatIsoTime(TimePoint time);

// Reads ISO 8601 with or without fraction; an offset is converted to UTC, no offset means UTC.
std::optional<TimePoint> ParseIsoTime(std::string_view text);

// "[-][d.]hh:mm:ss[.fffffff]"
std::string FormatDuration(Duration duration);
std::optional<Duration> ParseDuration(std::string_view text);

}  // namespace base
