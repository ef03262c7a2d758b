#include "base/calendar.h"

#include <gtest/gtest.h>

namespace base {
namespace {

TEST(CalendarTest, TheNextWeekdayIsNeverToday) {
  const TimePoint wednesday = *ParseIsoTime("2026-02-25T13:30:00Z");
  EXPECT_EQ(FormatIsoTime(Next(wednesday, std::chrono::Wednesday)), "2026-03-04T13:30:00Z");
  EXPECT_EQ(FormatIsoTime(Next(wednesday, std::chrono::Thursday)), "2026-02-26T13:30:00Z");
  EXPECT_EQ(FormatIsoTime(Next(wednesday, std::chrono::Sunday)), "2026-03-01T13:30:00Z");
}

}  // namespace
}  // namespace base
