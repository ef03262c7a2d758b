#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/nodes/geometry.h"

namespace engine {

// What a view file says about one element. An attribute that no code asks for is an error, so that a misspelt name does
// not go unnoticed.
class Attributes {
 public:
  void Set(std::string name, std::string value) { values[std::move(name)] = {std::move(value), false}; }
  bool Has(std::string_view name) const { return values.contains(name); }

  // The value or the fallback. A value that can't be read raises an error that names it.
  std::string Text(std::string_view name, std::string_view fallback = {});
  float Number(std::string_view name, float fallback = 0);
  bool Flag(std::string_view name, bool fallback = false);
  Color GetColor(std::string_view name, Color fallback = {});
  Vec2 GetVec2(std::string_view name, Vec2 fallback = {});
  // Numbers separated by blanks; exactly `count`, or none where the attribute is missing.
  std::vector<float> Numbers(std::string_view name, std::size_t count);
  template <class Enumeration>
  Enumeration Choice(std::string_view name, const std::map<std::string_view, Enumeration>& choices,
                     Enumeration fallback) {
    const std::optional<std::string> value = Take(name);
    if (!value) return fallback;
    const auto found = choices.find(*value);
    if (found == choices.end()) Fail(name, *value);
    return found->second;
  }

  std::vector<std::string> GetUnused() const;

 private:
  struct Value {
    std::string text;
    bool used = false;
  };
  std::optional<std::string> Take(std::string_view name);
  [[noreturn]] static void Fail(std::string_view name, std::string_view value);

  std::map<std::string, Value, std::less<>> values;
};

}  // namespace engine
