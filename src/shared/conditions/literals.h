#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/time.h"
#include "shared/design/item.h"

// How dates, versions and items are written in conditions. Everything reads the same on every device, whatever its
// language: "2024.8.0" is a version, never the number 202480.
namespace shared {

// Unix milliseconds.
struct DefaultDateTimeConverter {
  static std::string Serialize(base::TimePoint dateTime);
  static std::optional<base::TimePoint> TryDeserialize(std::string_view serialized);
};

// "2024.8.0": year, minor, patch.
struct DefaultVersionConverter {
  static constexpr int EarliestSupportedYear = 2000;
  static std::optional<std::string> TrySerialize(std::int64_t version);
  static std::optional<std::int64_t> TryDeserialize(std::string_view serialized);
};

// "items://item_sc 100,item_hc 5"; pieces that aren't items are skipped.
struct ItemArrayConverter {
  static constexpr std::string_view Prefix = "items://";
  static std::optional<std::string> TrySerialize(const std::vector<Item>& items);
  static std::optional<std::vector<Item>> TryDeserialize(std::string_view serialized);
};

// A decimal number with an optional sign, group separators and exponent.
std::optional<double> ParseNumber(std::string_view text);
std::optional<bool> ParseBoolean(std::string_view text);

}  // namespace shared
