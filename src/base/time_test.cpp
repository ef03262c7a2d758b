#include "base/time.h"

#include <gtest/gtest.h>

#include "base/clock.h"

namespace base {
namespace {

TEST(TimeTest, ReadsWhatItWrites) {
  for (const char* text : {"2026-01-31T08:15:00Z", "2026-01-31T08:15:00.1234567Z", "0001-01-01T00:00:00Z"}) {
    EXPECT_EQ(FormatIsoTime(ParseIsoTime(text).value()), text);
  }
  EXPECT_EQ(ParseIsoTime("2026-01-31T08:15:00.5+01:00"), ParseIsoTime("2026-01-31T07:15:00.5Z"));
  for (const char* text : {"", "2026-13-01T00:00:00Z", "2026-02-30", "2026-01-31T25:00:00Z", "2026-01-31T08:15:00Zx"}) {
    EXPECT_EQ(ParseIsoTime(text), std::nullopt) << text;
  }
}

TEST(TimeTest, DurationsTravelWithDaysAndFractions) {
  for (const char* text : {"00:00:10", "-1.02:03:04.5000000", "10675198.02:48:05.4775807"}) {
    EXPECT_EQ(FormatDuration(ParseDuration(text).value()), text);
  }
  for (const char* text : {"", "24:00:00", "1:2:3:4", "00:60:00"}) EXPECT_EQ(ParseDuration(text), std::nullopt) << text;
}

TEST(ServerClockTest, KeepsTheMostExactAnchor) {
  SteppedClock device;
  ServerClock clock{device};
  EXPECT_EQ(clock.UtcServer(), device.UtcNow());

  device.Step(std::chrono::seconds{50});
  clock.SeedUtcServer(FromUnixMilliseconds(1'000'000), std::chrono::milliseconds{300});
  EXPECT_EQ(clock.StartupTimestampMs(), 949'850);
  device.Step(std::chrono::seconds{10});
  EXPECT_EQ(ToUnixMilliseconds(clock.UtcServer()), 1'009'850);

  clock.SeedUtcServer(FromUnixMilliseconds(1'010'200), std::chrono::milliseconds{400});
  EXPECT_EQ(clock.StartupTimestampMs(), 949'850);
  clock.Clear();
  EXPECT_EQ(clock.UtcServer(), device.UtcNow());
  clock.SeedUtcServer(device.UtcNow(), std::chrono::milliseconds{400});
  EXPECT_EQ(clock.StartupTimestampMs(), std::nullopt);
}

TEST(ServerClockTest, FollowsAClockThatIsPutRight) {
  SteppedClock device;
  ServerClock clock{device};
  const TimePoint start = device.UtcNow();
  clock.SeedUtcServer(start, std::chrono::milliseconds{10});
  for (const Duration leap : {Duration{std::chrono::seconds{5}}, Duration{std::chrono::hours{-4}}}) {
    clock.SeedUtcServer(start + leap, std::chrono::milliseconds{100});
    EXPECT_EQ(clock.UtcServer(), start + leap - std::chrono::milliseconds{50});
  }
  // The device's own clock is wrong.
  clock.Clear();
  clock.SeedUtcServer(start + std::chrono::seconds{40}, std::chrono::milliseconds{200});
  EXPECT_EQ(clock.UtcServer(), start + std::chrono::milliseconds{39'900});
}

TEST(ServerClockTest, KeepsTheTimeOfATable) {
  SteppedClock device;
  ServerClock clock{device};
  const TimePoint start = device.UtcNow();
  clock.SeedUtcServer(start, {});
  const auto step = [&](std::chrono::seconds age) {
    device.Step(std::chrono::seconds{10});
    clock.FollowTable(start + device.SinceStart() - age);
    return clock.UtcServer() - start - device.SinceStart();
  };
  EXPECT_EQ(step(std::chrono::seconds{1}), Duration{});
  EXPECT_EQ(step(std::chrono::seconds{8}), Duration{}) << "it waited for a slow connection";
  clock.SeedUtcServer(start + std::chrono::hours{4}, {});
  EXPECT_EQ(step({}), Duration{});
  clock.LeaveTable();
  EXPECT_EQ(clock.UtcServer(), start + std::chrono::hours{4} + std::chrono::seconds{10});
  // The match began before the service's clock was corrected.
  EXPECT_EQ(step(std::chrono::seconds{7}), std::chrono::seconds{-7});
  EXPECT_EQ(step({}), Duration{}) << "the one before had waited";
}

TEST(ServerClockTest, LearnsTheTimeOfATableAnewThatStoodStill) {
  using namespace std::chrono_literals;
  SteppedClock device;
  ServerClock clock{device};
  const auto stepsAfter = [&](Duration wait, std::initializer_list<Duration> ages) {
    device.Step(wait);
    for (const Duration age : ages) clock.FollowTable(device.UtcNow() - age);
    return clock.UtcServer() - device.UtcNow();
  };
  EXPECT_EQ(stepsAfter(1s, {0s}), 0s);
  EXPECT_EQ(stepsAfter(9s, {8s, 6s, 3s}), 0s) << "a slow connection brought them together";
  EXPECT_EQ(stepsAfter(1s, {0s}), 0s);
  EXPECT_EQ(stepsAfter(1s, {6s}), 0s);
  EXPECT_EQ(stepsAfter(3s, {6s}), -6s);
  EXPECT_EQ(stepsAfter(1s, {6s}), -6s);
}

}  // namespace
}  // namespace base
