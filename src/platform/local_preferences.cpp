#include "platform/local_preferences.h"

#include <boost/json/serialize.hpp>

#include "base/file.h"
#include "base/json.h"
#include "base/log.h"

namespace platform {

LocalPreferences::LocalPreferences(std::filesystem::path preferencesFile) : file(std::move(preferencesFile)) {
  const auto text = base::ReadFile(file);
  if (!text) return;
  try {
    for (const auto& [key, value] : base::FromJson<std::map<std::string, base::FreeValue>>(*text)) {
      if (value.is_int64()) values[key] = static_cast<int>(value.get_int64());
      if (value.is_string()) values[key] = std::string(value.get_string());
    }
  } catch (const base::JsonError& error) {
    base::LogWarning("Preferences are lost: {}", error.what());
  }
}

LocalPreferences::~LocalPreferences() {
  base::RunLogged([this] { Save(); }, "Preferences");
}

void LocalPreferences::Set(const std::string& key, Value value) {
  const auto [place, isNew] = values.try_emplace(key, value);
  isChanged = isChanged || isNew || place->second != value;
  place->second = std::move(value);
}

void LocalPreferences::Save() {
  if (!isChanged) return;
  boost::json::object json;
  for (const auto& [key, value] : values) {
    std::visit([&, &name = key](const auto& kept) { json[name] = kept; }, value);
  }
  base::WritePrivateFile(file, boost::json::serialize(json));
  isChanged = false;
}

}  // namespace platform
