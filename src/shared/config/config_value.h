#pragma once

#include <fmt/format.h>
#include <string>
#include <string_view>
#include <utility>

#include "base/json_file.h"
#include "shared/config/config_manager.h"

namespace shared {

// One datum of a game's design, such as its levels: a default from the app, which the backend may replace under the
// datum's fixed identifier. The members of SharedConfig are such values.
template <class T>
class ConfigValue : public ConfigValueInfo {
 public:
  // A value that nothing replaces.
  ConfigValue(T value) : Value(std::move(value)) {}
  // Takes the override for the identifier from the manager that builds the configuration, if it has one. An override
  // that can't be read is logged and left out: it must keep no player from playing.
  ConfigValue(T value, std::string_view id) : ConfigValue(std::move(value), id, false) {}

  const T& operator*() const { return Value; }
  const T* operator->() const { return &Value; }
  operator const T&() const { return Value; }

  T Value;

 protected:
  ConfigValue(T value, std::string_view id, bool hardcoded) : Value(std::move(value)) {
    Hardcoded = hardcoded;
    if (const OverrideInfo* found = Identify(id)) {
      try {
        Value = base::FromJson<T>(found->serializedValue);
      } catch (const base::JsonError& error) {
        KeepDefault(error);
      }
    }
    Register();
  }
};

// A value that ignores what the backend sends later: for trying something out during development.
template <class T>
class HardcodedConfigValue final : public ConfigValue<T> {
 public:
  HardcodedConfigValue(T value) : ConfigValue<T>(std::move(value)) { this->Hardcoded = true; }
  HardcodedConfigValue(T value, std::string_view id) : ConfigValue<T>(std::move(value), id, true) {}

  static HardcodedConfigValue FromFile(const std::filesystem::path& jsonFilePath) {
    return HardcodedConfigValue(base::ReadJsonFile<T>(jsonFilePath));
  }
  static HardcodedConfigValue FromFile(const std::filesystem::path& jsonFilePath, std::string_view id) {
    return HardcodedConfigValue(base::ReadJsonFile<T>(jsonFilePath), id);
  }
};

// The value and where it came from: "3 (2400f6767169@__SRC__)".
template <class T>
std::string ToText(const ConfigValue<T>& value) {
  return fmt::format("{} ({})", base::ToJson(value.Value), value.OriginText());
}

}  // namespace shared
