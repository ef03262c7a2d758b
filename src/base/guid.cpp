#include "base/guid.h"

#include <algorithm>
#include <charconv>

#include "base/codec.h"
#include "base/collections.h"

namespace base {
namespace {

constexpr std::array<std::size_t, 4> HyphenPlaces{8, 13, 18, 23};

}  // namespace

Guid Guid::New() {
  Guid guid;
  const base::Bytes random = RandomBytes(guid.Bytes.size());
  std::copy(random.begin(), random.end(), guid.Bytes.begin());
  guid.Bytes[6] = static_cast<std::uint8_t>((guid.Bytes[6] & 0x0f) | 0x40);
  guid.Bytes[8] = static_cast<std::uint8_t>((guid.Bytes[8] & 0x3f) | 0x80);
  return guid;
}

std::optional<Guid> Guid::Parse(std::string_view text) {
  if (text.size() != 36) return std::nullopt;
  std::string digits;
  for (std::size_t place = 0; place < text.size(); ++place) {
    const bool hyphenExpected = Contains(HyphenPlaces, place);
    if (hyphenExpected != (text[place] == '-')) return std::nullopt;
    if (!hyphenExpected) digits += text[place];
  }
  Guid guid;
  for (std::size_t index = 0; index < guid.Bytes.size(); ++index) {
    const char* pair = digits.data() + 2 * index;
    const auto [end, problem] = std::from_chars(pair, pair + 2, guid.Bytes[index], 16);
    if (problem != std::errc{} || end != pair + 2) return std::nullopt;
  }
  return guid;
}

std::string Guid::ToText() const {
  std::string text = ToHex(Bytes);
  for (const std::size_t place : HyphenPlaces) text.insert(place, 1, '-');
  return text;
}

}  // namespace base
