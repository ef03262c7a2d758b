#include "shared/config/config_manager.h"

#include <fmt/format.h>

#include "base/collections.h"
#include "base/log.h"

namespace shared {

thread_local ConfigManager::Build* ConfigManager::build = nullptr;

std::string ConfigValueInfo::OriginText() const {
  const std::string id = Id.IsEmpty() ? "____NO_ID___" : Id.ToText().substr(24);
  return fmt::format("{}@{}", id, Revision.ToText());
}

const OverrideInfo* ConfigValueInfo::Identify(std::string_view id) {
  const auto parsed = base::Guid::Parse(id);
  if (!parsed) throw base::Error(fmt::format("Not a configuration ID: '{}'", id));
  Id = *parsed;

  const auto* build = ConfigManager::build;
  if (!build || Id.IsEmpty()) return nullptr;
  for (const std::string& tags : {build->tags, std::string{ConfigManager::DefaultTag}}) {
    const OverrideInfo* found = build->manager.FindOverride(Id, tags);
    if (!found) continue;
    Tags = tags;
    Revision.Hash = found->revision;
    return found;
  }
  return nullptr;
}

void ConfigValueInfo::KeepDefault(const base::Error& error) {
  base::LogError("Revision {} of the configuration value {} can't be read, so the app keeps its own: {}", Revision.Hash,
                 Id.ToText(), error.what());
  Revision = {};
  Tags.reset();
}

void ConfigValueInfo::Register() const {
  if (const auto* build = ConfigManager::build) build->manager.Register(*this, build->isFirst);
}

ConfigManager::Build::Build(ConfigManager& buildManager, std::string buildTags, bool isFirstBuild)
    : manager(buildManager), tags(std::move(buildTags)), isFirst(isFirstBuild), outer(build) {
  build = this;
}

ConfigManager::Build::~Build() {
  build = outer;
}

ConfigManager* ConfigManager::Building() {
  return build ? &build->manager : nullptr;
}

void ConfigManager::Override(const base::Guid& id, std::string serializedValue, std::string revision,
                             const std::string& tag) {
  overrides[id].insert_or_assign(tag, OverrideInfo{std::move(serializedValue), std::move(revision), tag});
}

const OverrideInfo* ConfigManager::FindOverride(const base::Guid& id, std::string_view tags) const {
  const auto byTag = overrides.find(id);
  if (byTag == overrides.end()) return nullptr;
  for (;;) {
    const auto comma = tags.find(',');
    if (const auto found = byTag->second.find(tags.substr(0, comma)); found != byTag->second.end()) {
      return &found->second;
    }
    if (comma == std::string_view::npos) return nullptr;
    tags.remove_prefix(comma + 1);
  }
}

const ConfigManager::RegisteredValue* ConfigManager::Find(const base::Guid& id) const {
  return base::FindBy(values, &RegisteredValue::id, id);
}

const ConfigValueInfo* ConfigManager::GetConfig(const base::Guid& id, const std::string& tag) const {
  const RegisteredValue* value = Find(id);
  if (!value) return nullptr;
  auto found = value->byTag.find(tag);
  if (found == value->byTag.end()) found = value->byTag.find(DefaultTag);
  return found == value->byTag.end() ? nullptr : &found->second;
}

std::vector<ConfigValueInfo> ConfigManager::GetConfigValues(const std::string& tag) const {
  std::vector<ConfigValueInfo> found;
  for (const RegisteredValue& value : values) {
    if (const auto tagged = value.byTag.find(tag); tagged != value.byTag.end()) found.push_back(tagged->second);
  }
  return found;
}

void ConfigManager::Register(const ConfigValueInfo& value, bool isFirstBuild) {
  auto* known = const_cast<RegisteredValue*>(Find(value.Id));
  if (isFirstBuild && known) throw base::Error(fmt::format("Duplicate config ID {}", value.Id.ToText()));
  if (!isFirstBuild && !known) throw base::Error(fmt::format("Unexpected config ID {}", value.Id.ToText()));
  if (!known) known = &values.emplace_back(RegisteredValue{value.Id, {}});
  known->byTag.insert_or_assign(value.Tags.value_or(DefaultTag), value);
}

}  // namespace shared
