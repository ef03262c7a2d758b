#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

// Arithmetic for amounts of items and points: results that don't fit into an int stay at its limit.
namespace shared {

constexpr int ClampAmount(std::int64_t amount) {
  return static_cast<int>(
      std::clamp<std::int64_t>(amount, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

constexpr int AddAmounts(int left, int right) {
  return ClampAmount(std::int64_t{left} + right);
}

constexpr int SubtractAmounts(int left, int right) {
  return ClampAmount(std::int64_t{left} - right);
}

// In single precision and half to even, so that app and service agree on every amount.
inline int ScaleAmount(int amount, float factor) {
  constexpr float limit = 2147483648.0f;
  const float scaled = std::nearbyint(static_cast<float>(amount) * factor);
  if (scaled >= limit) return std::numeric_limits<int>::max();
  return scaled > -limit ? static_cast<int>(scaled) : std::numeric_limits<int>::min();
}

}  // namespace shared
