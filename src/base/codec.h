#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace base {

using Bytes = std::vector<std::uint8_t>;

inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::string ToBase64(std::span<const std::uint8_t> bytes);
std::optional<Bytes> FromBase64(std::string_view text);
// Lower case, two digits a byte.
std::string ToHex(std::span<const std::uint8_t> bytes);

std::array<std::uint8_t, 16> Md5(std::span<const std::uint8_t> bytes);
std::array<std::uint8_t, 32> Sha256(std::span<const std::uint8_t> bytes);
std::array<std::uint8_t, 32> HmacSha256(std::span<const std::uint8_t> key, std::span<const std::uint8_t> bytes);

// Cryptographically secure.
Bytes RandomBytes(std::size_t count);

Bytes CompressBrotli(std::span<const std::uint8_t> bytes, int quality = 3);
// None for a broken stream and for one that grows beyond the limit.
std::optional<Bytes> DecompressBrotli(std::span<const std::uint8_t> bytes, std::size_t limit = 4 << 20);

// The code points of UTF-8 text; a broken one becomes U+FFFD.
std::u32string ToLetters(std::string_view text);
std::string FromLetters(std::u32string_view letters);

// For positions that a peer counts in UTF-16 units.
std::u16string ToUtf16(std::string_view text);
std::u16string ToUtf16(std::u32string_view letters);
std::string FromUtf16(std::u16string_view text);

}  // namespace base
