#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// A 128-bit identifier. The default value is the empty one.
struct Guid {
  std::array<std::uint8_t, 16> Bytes{};

  // A random one.
  static Guid New();
  // Reads the hyphenated form of 36 characters, in either case.
  static std::optional<Guid> Parse(std::string_view text);
  // Lower case, hyphenated.
  std::string ToText() const;

  bool IsEmpty() const { return *this == Guid{}; }
  auto operator<=>(const Guid&) const = default;
};

}  // namespace base
