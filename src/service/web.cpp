#include "service/web.h"

#include <algorithm>
#include <cctype>

namespace service {
namespace {

bool EqualIgnoringCase(std::string_view left, std::string_view right) {
  return std::equal(left.begin(), left.end(), right.begin(), right.end(),
                    [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); });
}

}  // namespace

std::string_view WebRequest::Header(std::string_view name) const {
  for (const auto& [key, value] : headers)
    if (EqualIgnoringCase(key, name)) return value;
  return {};
}

std::string_view WebRequest::BearerToken() const {
  constexpr std::string_view prefix = "Bearer ";
  const std::string_view value = Header("Authorization");
  return value.starts_with(prefix) ? value.substr(prefix.size()) : std::string_view{};
}

}  // namespace service
