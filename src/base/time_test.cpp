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

  clock.SeedUtcServer(FromUnixMilliseconds(5'000'000), std::chrono::milliseconds{400});
  EXPECT_EQ(clock.StartupTimestampMs(), 949'850);
  clock.Clear();
  EXPECT_EQ(clock.UtcServer(), device.UtcNow());
  clock.SeedUtcServer(FromUnixMilliseconds(5'000'000), std::chrono::milliseconds{400});
  EXPECT_EQ(clock.StartupTimestampMs(), std::nullopt);
}

}  // namespace
}  // namespace base
