#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/time.h"

namespace shell {

// How numbers look in the current language; set by the localization service.
struct NumberStyle {
  // Between groups of three digits.
  std::string GroupSeparator = ",";
  std::string DecimalSeparator = ".";
  // With the space before it, if there is one.
  std::string PercentSign = "%";
};
const NumberStyle& CurrentNumberStyle();
void SetNumberStyle(NumberStyle style);

// How dates look where the player lives, whatever language he reads.
struct DateStyle {
  // Placeholders: day, month, year, hour, minute and half (of the day).
  std::string Date = "{day:02}.{month:02}.{year}";
  std::string Time = "{hour:02}:{minute:02}";
  bool HasTwelveHours = false;
};
void SetDateStyle(DateStyle style);
// By the name of the device's locale, such as "en_GB.UTF-8".
DateStyle DateStyleOf(const std::string& locale);

// Fills the placeholders "{0}", "{1}" ... with the parameters; "{{" and "}}" are braces. "{0:n0}" groups the digits of
// a whole number, and "{0:0000}" pads it with zeros. A placeholder without a parameter stays: players see a wrong
// translation, never an error.
std::string FormatText(std::string_view text, const std::vector<std::string>& parameters);

// 1234567 as "1.234.567" in German.
std::string GetFormattedNumber(std::int64_t number);
// With up to two decimals: 34.5 as "34,5".
std::string GetFormattedDecimal(double number);
// "34,5 %" in German, "34.5%" in English.
std::string GetFormattedPercent(double number);

// Short, such as 12.03.2024.
std::string GetFormattedDate(base::TimePoint time);
// "12.03.2024, 18:05"
std::string GetFormattedDateTime(base::TimePoint time);

// The two largest units of a count-down: "2d 5h", "3m 20s". Never less than "1s".
std::string GetFormattedTime(base::Duration time);
std::string GetFormattedAddTime(base::Duration time);
// "5m ago"
std::string GetFormattedElapsedTime(base::Duration time);

}  // namespace shell
