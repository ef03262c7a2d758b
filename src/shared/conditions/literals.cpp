#include "shared/conditions/literals.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <fmt/format.h>
#include <limits>
#include <strings.h>

#include "base/error.h"
#include "base/text.h"

namespace shared {
namespace {

constexpr std::int64_t PartLimit = 10000;

std::string_view Trim(std::string_view text) {
  constexpr std::string_view space = " \t\r\n\v\f";
  const auto first = text.find_first_not_of(space);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(space) - first + 1);
}

bool EqualsIgnoringCase(std::string_view left, std::string_view right) {
  return left.size() == right.size() && strncasecmp(left.data(), right.data(), left.size()) == 0;
}

// A sign and blanks around the digits are fine.
template <class Integer>
std::optional<Integer> ParseInteger(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  return base::ReadNumber<Integer>(text);
}

std::vector<std::string_view> Split(std::string_view text, char delimiter) {
  std::vector<std::string_view> parts;
  for (;;) {
    const auto place = text.find(delimiter);
    parts.push_back(text.substr(0, place));
    if (place == std::string_view::npos) return parts;
    text.remove_prefix(place + 1);
  }
}

}  // namespace

std::string DefaultDateTimeConverter::Serialize(base::TimePoint dateTime) {
  return std::to_string(base::ToUnixMilliseconds(dateTime));
}

std::optional<base::TimePoint> DefaultDateTimeConverter::TryDeserialize(std::string_view serialized) {
  constexpr std::int64_t firstOfYear1 = -62'135'596'800'000;
  constexpr std::int64_t lastOfYear9999 = 253'402'300'799'999;
  const auto milliseconds = ParseInteger<std::int64_t>(serialized);
  if (!milliseconds) return std::nullopt;
  if (*milliseconds < firstOfYear1 || *milliseconds > lastOfYear9999) {
    throw base::Error(fmt::format("No date: {} ms", *milliseconds));
  }
  return base::FromUnixMilliseconds(*milliseconds);
}

std::optional<std::string> DefaultVersionConverter::TrySerialize(std::int64_t version) {
  const std::int64_t major = version / (PartLimit * PartLimit);
  if (version < 0 || major < EarliestSupportedYear || major >= PartLimit) return std::nullopt;
  return fmt::format("{}.{}.{}", major, version / PartLimit % PartLimit, version % PartLimit);
}

std::optional<std::int64_t> DefaultVersionConverter::TryDeserialize(std::string_view serialized) {
  const auto parts = Split(serialized, '.');
  if (parts.size() != 3) return std::nullopt;
  const auto major = ParseInteger<std::int32_t>(parts[0]);
  const auto minor = ParseInteger<std::int32_t>(parts[1]);
  const auto patch = ParseInteger<std::int32_t>(parts[2]);
  if (!major || !minor || !patch || *major < EarliestSupportedYear) return std::nullopt;
  return *major * PartLimit * PartLimit + *minor * PartLimit + *patch;
}

std::optional<std::string> ItemArrayConverter::TrySerialize(const std::vector<Item>& items) {
  if (items.empty()) return std::nullopt;
  std::string text{Prefix};
  for (const Item& item : items) {
    text += fmt::format("{}{} {}", &item == &items.front() ? "" : ",", item.Id, item.Amount);
  }
  return text;
}

std::optional<std::vector<Item>> ItemArrayConverter::TryDeserialize(std::string_view serialized) {
  if (!serialized.starts_with(Prefix)) return std::nullopt;
  std::vector<Item> items;
  for (const std::string_view piece : Split(serialized.substr(Prefix.size()), ',')) {
    const auto parts = Split(piece, ' ');
    if (parts.size() != 2 || Trim(parts[0]).empty()) continue;
    if (const auto amount = ParseInteger<std::int32_t>(parts[1])) items.push_back({std::string{parts[0]}, *amount});
  }
  return items;
}

std::optional<double> ParseNumber(std::string_view text) {
  std::string_view digits = Trim(text);
  const bool isNegative = digits.starts_with('-');
  if (isNegative || digits.starts_with('+')) digits.remove_prefix(1);
  if (EqualsIgnoringCase(digits, "NaN")) return std::numeric_limits<double>::quiet_NaN();

  double number = std::numeric_limits<double>::infinity();
  if (!EqualsIgnoringCase(digits, "Infinity")) {
    if (digits.empty() || !(std::isdigit(static_cast<unsigned char>(digits[0])) || digits[0] == '.'))
      return std::nullopt;
    // Only the whole part can have group separators.
    std::string plain{digits.substr(0, digits.find('.'))};
    const std::string_view rest = digits.substr(plain.size());
    std::erase(plain, ',');
    plain += rest;
    const auto [end, problem] = std::from_chars(plain.data(), plain.data() + plain.size(), number);
    if (problem != std::errc{} || end != plain.data() + plain.size()) return std::nullopt;
  }
  return isNegative ? -number : number;
}

std::optional<bool> ParseBoolean(std::string_view text) {
  text = Trim(text);
  if (EqualsIgnoringCase(text, "true")) return true;
  if (EqualsIgnoringCase(text, "false")) return false;
  return std::nullopt;
}

}  // namespace shared
