#include "base/url.h"

#include <algorithm>

#include "base/codec.h"

namespace base {

std::string ToUrlValue(std::string_view text) {
  constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
  std::string value;
  for (const char letter : text) {
    if (plain.find(letter) != std::string_view::npos) {
      value += letter;
    } else {
      value += '%' + ToHex(AsBytes({&letter, 1}));
    }
  }
  return value;
}

std::string OriginOf(std::string_view url) {
  const auto scheme = url.find("://");
  if (scheme == std::string_view::npos || scheme == 0) return "";
  const auto end = std::min(url.find_first_of("/?#\\", scheme + 3), url.size());
  if (end == scheme + 3) return "";
  std::string origin{url.substr(0, end)};
  std::ranges::transform(origin, origin.begin(),
                         [](char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 32) : letter; });
  return origin;
}

}  // namespace base
