#include "base/time.h"

#include <charconv>
#include <fmt/format.h>

namespace base {
namespace {

constexpr std::int64_t TicksPerSecond = 10'000'000;
constexpr std::int64_t SecondsPerDay = 86'400;

// Reads a text from left to right, and remembers whether something did not match.
class Reader {
 public:
  explicit Reader(std::string_view source) : text(source) {}

  bool Failed() const { return failed; }
  bool AtEnd() const { return text.empty(); }
  char Peek() const { return text.empty() ? '\0' : text.front(); }

  bool Take(char expected) {
    if (Peek() != expected || text.empty()) return false;
    text.remove_prefix(1);
    return true;
  }

  void Expect(char expected) {
    if (!Take(expected)) failed = true;
  }

  std::int64_t Number(std::size_t minimum, std::size_t maximum) {
    std::size_t length = 0;
    while (length < text.size() && length < maximum && text[length] >= '0' && text[length] <= '9') ++length;
    if (length < minimum) {
      failed = true;
      return 0;
    }
    std::int64_t value = 0;
    std::from_chars(text.data(), text.data() + length, value);
    text.remove_prefix(length);
    return value;
  }

  // Digits after the point, as ticks; those after the seventh are dropped.
  std::int64_t Fraction() {
    std::int64_t ticks = 0;
    std::size_t length = 0;
    for (; !text.empty() && text.front() >= '0' && text.front() <= '9'; text.remove_prefix(1), ++length) {
      if (length < 7) ticks = ticks * 10 + (text.front() - '0');
    }
    if (length == 0) failed = true;
    for (; length < 7; ++length) ticks *= 10;
    return ticks;
  }

 private:
  std::string_view text;
  bool failed = false;
};

std::string FractionText(std::int64_t ticks) {
  if (ticks == 0) return {};
  std::string text = fmt::format(".{:07}", ticks);
  text.erase(text.find_last_not_of('0') + 1);
  return text;
}

}  // namespace

std::string FormatIsoTime(TimePoint time) {
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date{day};
  const std::int64_t ticks = (time - day).count();
  const std::int64_t seconds = ticks / TicksPerSecond;
  return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}{}Z", static_cast<int>(date.year()),
                     static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), seconds / 3600,
                     seconds / 60 % 60, seconds % 60, FractionText(ticks % TicksPerSecond));
}

std::optional<TimePoint> ParseIsoTime(std::string_view text) {
  Reader reader{text};
  const auto year = reader.Number(4, 4);
  reader.Expect('-');
  const auto month = reader.Number(2, 2);
  reader.Expect('-');
  const auto day = reader.Number(2, 2);
  const std::chrono::year_month_day date{std::chrono::year{static_cast<int>(year)},
                                         std::chrono::month{static_cast<unsigned>(month)},
                                         std::chrono::day{static_cast<unsigned>(day)}};
  if (reader.Failed() || !date.ok()) return std::nullopt;

  std::int64_t ticks = 0;
  if (reader.Take('T') || reader.Take(' ')) {
    const auto hours = reader.Number(2, 2);
    reader.Expect(':');
    const auto minutes = reader.Number(2, 2);
    std::int64_t seconds = 0;
    if (reader.Take(':')) seconds = reader.Number(2, 2);
    if (hours > 23 || minutes > 59 || seconds > 59) return std::nullopt;
    ticks = (hours * 3600 + minutes * 60 + seconds) * TicksPerSecond;
    if (reader.Take('.')) ticks += reader.Fraction();
  }
  if (!reader.Take('Z') && (reader.Peek() == '+' || reader.Peek() == '-')) {
    const std::int64_t sign = reader.Take('-') ? -1 : 1;
    if (sign > 0) reader.Expect('+');
    const auto hours = reader.Number(2, 2);
    reader.Take(':');
    const auto minutes = reader.Number(2, 2);
    ticks -= sign * (hours * 3600 + minutes * 60) * TicksPerSecond;
  }
  if (reader.Failed() || !reader.AtEnd()) return std::nullopt;
  return TimePoint{std::chrono::sys_days{date}} + Duration{ticks};
}

std::string FormatDuration(Duration duration) {
  const bool negative = duration.count() < 0;
  const auto ticks =
      negative ? 0 - static_cast<std::uint64_t>(duration.count()) : static_cast<std::uint64_t>(duration.count());
  const std::uint64_t seconds = ticks / TicksPerSecond;
  const std::uint64_t days = seconds / SecondsPerDay;
  const std::uint64_t fraction = ticks % TicksPerSecond;
  return fmt::format("{}{}{:02}:{:02}:{:02}{}", negative ? "-" : "", days > 0 ? fmt::format("{}.", days) : "",
                     seconds / 3600 % 24, seconds / 60 % 60, seconds % 60,
                     fraction == 0 ? "" : fmt::format(".{:07}", fraction));
}

std::optional<Duration> ParseDuration(std::string_view text) {
  Reader reader{text};
  const std::int64_t sign = reader.Take('-') ? -1 : 1;
  std::int64_t days = 0;
  std::int64_t hours = reader.Number(1, 8);
  if (reader.Take('.')) {
    days = hours;
    hours = reader.Number(1, 2);
  }
  reader.Expect(':');
  const auto minutes = reader.Number(1, 2);
  std::int64_t seconds = 0;
  if (reader.Take(':')) seconds = reader.Number(1, 2);
  std::int64_t ticks = 0;
  if (reader.Take('.')) ticks = reader.Fraction();
  if (reader.Failed() || !reader.AtEnd() || hours > 23 || minutes > 59 || seconds > 59 || days > 10'675'198) {
    return std::nullopt;
  }
  ticks += (days * SecondsPerDay + hours * 3600 + minutes * 60 + seconds) * TicksPerSecond;
  return Duration{sign * ticks};
}

}  // namespace base
