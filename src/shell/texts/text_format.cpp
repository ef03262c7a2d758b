#include "shell/texts/text_format.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

#include "base/text.h"

namespace shell {
namespace {

NumberStyle numberStyle;
DateStyle dateStyle;

struct Parts {
  std::int64_t days, hours, minutes, seconds;
};

Parts Split(base::Duration time) {
  const std::int64_t seconds = time.count() / 10'000'000;
  return {seconds / 86'400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60};
}

// Adds the group separators. The minus becomes a dash, since the font of most numbers has no minus sign.
std::string GroupDigits(std::string digits) {
  const std::size_t first = digits.starts_with('-') ? 1 : 0;
  for (std::size_t place = digits.size(); place > first + 3;) {
    place -= 3;
    digits.insert(place, numberStyle.GroupSeparator);
  }
  if (first > 0) digits.replace(0, 1, "–");
  return digits;
}

// The parameter in the style that follows the colon.
std::string Styled(const std::string& parameter, std::string_view style) {
  const auto number = base::ReadNumber<std::int64_t>(parameter);
  if (!number) return parameter;
  if (style == "n0" || style == "N0") return GroupDigits(parameter);
  if (style.find_first_not_of('0') != std::string_view::npos) return parameter;
  return fmt::format("{:0{}}", *number, style.size() + (*number < 0 ? 1 : 0));
}

}  // namespace

const NumberStyle& CurrentNumberStyle() {
  return numberStyle;
}
void SetNumberStyle(NumberStyle style) {
  numberStyle = std::move(style);
}

void SetDateStyle(DateStyle style) {
  dateStyle = std::move(style);
}

DateStyle DateStyleOf(const std::string& locale) {
  static const std::set<std::string> withSlashes{"GB", "IE", "AU", "NZ", "IN", "ZA",
                                                 "FR", "BE", "IT", "ES", "PT", "GR"};
  const std::size_t end = locale.find_first_of(".@");
  const std::size_t start = locale.find('_');
  if (start >= end) return {};
  const std::string country = locale.substr(start + 1, end - start - 1);
  if (country == "US") return {"{month}/{day}/{year}", "{hour}:{minute:02} {half}", true};
  if (country == "CA" || country == "SE") return {"{year}-{month:02}-{day:02}"};
  if (country == "NL") return {"{day:02}-{month:02}-{year}"};
  return withSlashes.contains(country) ? DateStyle{"{day:02}/{month:02}/{year}"} : DateStyle{};
}

std::string FormatText(std::string_view text, const std::vector<std::string>& parameters) {
  std::string formatted;
  while (!text.empty()) {
    const std::size_t brace = text.find_first_of("{}");
    formatted += text.substr(0, brace);
    if (brace == std::string_view::npos) break;
    text.remove_prefix(brace);
    if (text.size() > 1 && text[1] == text[0]) {
      formatted += text[0];
      text.remove_prefix(2);
      continue;
    }
    const std::size_t close = text.find('}');
    const std::string_view inside = text.substr(1, close == std::string_view::npos ? 0 : close - 1);
    const std::size_t colon = std::min(inside.find(':'), inside.size());
    const auto index = base::ReadNumber<std::size_t>(inside.substr(0, colon));
    if (!index || *index >= parameters.size()) {
      formatted += text[0];
      text.remove_prefix(1);
      continue;
    }
    const std::string_view style = inside.substr(std::min(colon + 1, inside.size()));
    formatted += style.empty() ? parameters[*index] : Styled(parameters[*index], style);
    text.remove_prefix(close + 1);
  }
  return formatted;
}

std::string GetFormattedNumber(std::int64_t number) {
  return GroupDigits(std::to_string(number));
}

std::string GetFormattedDecimal(double number) {
  std::string digits = fmt::format("{:.2f}", number);
  const std::size_t point = digits.size() - 3;
  std::string decimals = digits.substr(point + 1);
  decimals.erase(decimals.find_last_not_of('0') + 1);
  digits.resize(point);
  return GroupDigits(std::move(digits)) + (decimals.empty() ? "" : numberStyle.DecimalSeparator + decimals);
}

std::string GetFormattedPercent(double number) {
  return GetFormattedDecimal(number) + numberStyle.PercentSign;
}

std::string GetFormattedTime(base::Duration time) {
  const auto [days, hours, minutes, seconds] = Split(time);
  if (days >= 1) return hours == 0 ? fmt::format("{}d", days) : fmt::format("{}d {}h", days, hours);
  if (hours >= 1) return minutes == 0 ? fmt::format("{}h", hours) : fmt::format("{}h {}m", hours, minutes);
  if (minutes >= 1) return seconds == 0 ? fmt::format("{}m", minutes) : fmt::format("{}m {}s", minutes, seconds);
  return fmt::format("{}s", std::max<std::int64_t>(seconds, 1));
}

std::string GetFormattedAddTime(base::Duration time) {
  return "+" + GetFormattedTime(time);
}

std::string GetFormattedDate(base::TimePoint time) {
  const std::chrono::year_month_day date{std::chrono::floor<std::chrono::days>(time)};
  const auto year = static_cast<int>(date.year());
  const auto month = static_cast<unsigned>(date.month());
  const auto day = static_cast<unsigned>(date.day());
  return fmt::format(fmt::runtime(dateStyle.Date), fmt::arg("day", day), fmt::arg("month", month),
                     fmt::arg("year", year));
}

std::string GetFormattedDateTime(base::TimePoint time) {
  const std::chrono::hh_mm_ss clock{std::chrono::floor<std::chrono::minutes>(time) -
                                    std::chrono::floor<std::chrono::days>(time)};
  const auto hour = clock.hours().count();
  return GetFormattedDate(time) + ", " +
         fmt::format(fmt::runtime(dateStyle.Time),
                     fmt::arg("hour", dateStyle.HasTwelveHours ? (hour + 11) % 12 + 1 : hour),
                     fmt::arg("minute", clock.minutes().count()), fmt::arg("half", hour < 12 ? "AM" : "PM"));
}

std::string GetFormattedElapsedTime(base::Duration time) {
  const auto [days, hours, minutes, seconds] = Split(time);
  if (days >= 1) return fmt::format("{}d {}h ago", days, hours);
  if (hours >= 1) return fmt::format("{}h {}m ago", hours, minutes);
  return minutes >= 1 ? fmt::format("{}m ago", minutes) : "1s ago";
}

}  // namespace shell
