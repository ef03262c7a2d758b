#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/time.h"

namespace shell {

// How numbers and dates look in the current language; set by the localization service.
struct NumberStyle {
  // Between groups of three digits.
  std::string GroupSeparator = ",";
  std::string DecimalSeparator = ".";
  bool DayFirst = false;
};
const NumberStyle& CurrentNumberStyle();
void SetNumberStyle(NumberStyle style);

// Puts the parameters in the places "{0}", "{1}" ...; "{{" and "}}" are braces. "{0:n0}" groups the digits of a whole
// number and "{0:0000}" fills it up with zeros. A place without a parameter stays as it is: a text that was translated
// wrongly is shown, never an error.
std::string FormatText(std::string_view text, const std::vector<std::string>& parameters);

// 1234567 as "1.234.567" in German.
std::string GetFormattedNumber(std::int64_t number);
// With up to two decimals: 34.5 as "34,5".
std::string GetFormattedDecimal(double number);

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
