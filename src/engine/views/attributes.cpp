#include "engine/views/attributes.h"

#include <charconv>
#include <fmt/format.h>

#include "base/error.h"

namespace engine {

void Attributes::Fail(std::string_view name, std::string_view value) {
  throw base::Error(fmt::format("{}=\"{}\" can't be read", name, value));
}

std::optional<std::string> Attributes::Take(std::string_view name) {
  const auto found = values.find(name);
  if (found == values.end()) return std::nullopt;
  found->second.used = true;
  return found->second.text;
}

std::string Attributes::Text(std::string_view name, std::string_view fallback) {
  return Take(name).value_or(std::string{fallback});
}

float Attributes::Number(std::string_view name, float fallback) {
  const auto numbers = Numbers(name, 1);
  return numbers.empty() ? fallback : numbers.front();
}

bool Attributes::Flag(std::string_view name, bool fallback) {
  return Choice<bool>(name, {{"true", true}, {"false", false}}, fallback);
}

Color Attributes::GetColor(std::string_view name, Color fallback) {
  const auto value = Take(name);
  if (!value) return fallback;
  const auto color = Color::FromHex(*value);
  if (!color) Fail(name, *value);
  return *color;
}

Vec2 Attributes::GetVec2(std::string_view name, Vec2 fallback) {
  const auto numbers = Numbers(name, 2);
  return numbers.empty() ? fallback : Vec2{numbers[0], numbers[1]};
}

std::vector<float> Attributes::Numbers(std::string_view name, std::size_t count) {
  const auto value = Take(name);
  if (!value) return {};
  std::vector<float> numbers;
  const char* place = value->data();
  const char* const end = place + value->size();
  while (place < end) {
    if (*place == ' ') {
      ++place;
      continue;
    }
    float number = 0;
    const auto [next, problem] = std::from_chars(place, end, number);
    if (problem != std::errc{}) Fail(name, *value);
    numbers.push_back(number);
    place = next;
  }
  if (numbers.size() != count) Fail(name, *value);
  return numbers;
}

std::vector<std::string> Attributes::GetUnused() const {
  std::vector<std::string> unused;
  for (const auto& [name, value] : values) {
    if (!value.used) unused.push_back(name);
  }
  return unused;
}

}  // namespace engine
