#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

namespace base {

// Sorts texts into buckets from 0 to upperBound - 1, the same on every device and on the service.
struct UniformHashingAlgorithm {
  static constexpr std::int32_t AnyBound = std::numeric_limits<std::int32_t>::max();

  // Hashes UTF-16 units; a bound below 1 gives bucket 0.
  static std::int32_t GetHash(std::string_view text, std::int32_t upperBound = AnyBound);
  // Keeps the highest bit, so that up to half of all texts get a different bucket than from GetHash().
  static std::int32_t GetHashLegacy(std::string_view text, std::int32_t upperBound = AnyBound);
  static std::int32_t GetSha256(std::string_view text, std::int32_t upperBound = AnyBound);
};

struct Nonce {
  // A random text for a single use: Base64 of `size` bytes, none of them zero.
  static std::string Generate(int size = 18);
};

struct Environment {
  // The last part of the home folder's path; empty when there is none.
  static std::string GetLocalUsername();
  // The user's language and region: "de_DE.UTF-8"; empty when nothing is set.
  static std::string GetLocale();
};

}  // namespace base
