#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace base {

// The number that the text is; none if there is anything else in it.
template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {
  Number number{};
  const char* const end = text.data() + text.size();
  const auto [readTo, problem] = std::from_chars(text.data(), end, number);
  return problem == std::errc{} && readTo == end ? std::optional{number} : std::nullopt;
}

// For members of requests: an optional one without a value isn't sent.
inline std::optional<std::string> NoneIfEmpty(std::string text) {
  return text.empty() ? std::nullopt : std::optional{std::move(text)};
}

// Replaces each run of spaces with one space; other white space stays.
std::string RemoveDuplicateSpaces(std::string_view text);

}  // namespace base
