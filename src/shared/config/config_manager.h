#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"
#include "base/guid.h"

namespace shared {

class ConfigManager;

// Where the value in force comes from: a variant that the backend lists, or the code.
struct Revision {
  static constexpr const char* SourceCode = "__SRC__";
  static constexpr std::size_t ShortHashLength = 7;

  // Empty for a default from the code.
  std::string Hash;

  std::string ToText() const { return Hash.empty() ? SourceCode : Hash.substr(0, ShortHashLength); }
  bool operator==(const Revision&) const = default;
};

// What the backend sent in place of a default.
struct OverrideInfo {
  // JSON.
  std::string serializedValue;
  std::string revision;
  std::string tag;
};

// The part of a configuration value that doesn't depend on its type.
class ConfigValueInfo {
 public:
  base::Guid Id;
  shared::Revision Revision;
  // Takes no overrides from the backend.
  bool Hardcoded = false;
  // The tag, or the comma-separated tags, under which the override in force was found.
  std::optional<std::string> Tags;

  // The end of the identifier and the revision: "2400f6767169@__SRC__".
  std::string OriginText() const;

 protected:
  // Sets the id, and returns its override from the manager that is building a configuration, or null.
  const OverrideInfo* Identify(std::string_view id);
  // For an override that can't be read.
  void KeepDefault(const base::Error& error);
  // Makes the value known to the manager that is building a configuration.
  void Register() const;
};

// Keeps the overrides of a game's configuration and builds configuration objects in which every value has picked up
// its own. Built objects never change: new overrides take effect in the next one.
class ConfigManager {
 public:
  static constexpr const char* DefaultTag = "default";

  ConfigManager() = default;
  ConfigManager(const ConfigManager&) = delete;
  ConfigManager& operator=(const ConfigManager&) = delete;

  // The manager that builds a configuration on this thread right now, or null.
  static ConfigManager* Building();

  void Override(const base::Guid& id, std::string serializedValue, std::string revision,
                const std::string& tag = DefaultTag);
  // The override under the first of the comma-separated tags that has one, or null.
  const OverrideInfo* FindOverride(const base::Guid& id, std::string_view tags = DefaultTag) const;

  // The value registered under the tag, else under "default"; or null.
  const ConfigValueInfo* GetConfig(const base::Guid& id, const std::string& tag = DefaultTag) const;
  // The values registered under exactly this tag, in the order in which the configuration class declares them.
  std::vector<ConfigValueInfo> GetConfigValues(const std::string& tag = DefaultTag) const;

 protected:
  ~ConfigManager() = default;

  // While it exists, Building() returns its manager.
  class Build {
   public:
    Build(ConfigManager& manager, std::string tags, bool isFirst = false);
    Build(const Build&) = delete;
    Build& operator=(const Build&) = delete;
    ~Build();

   private:
    friend class ConfigManager;
    friend class ConfigValueInfo;
    ConfigManager& manager;
    std::string tags;
    bool isFirst;
    Build* outer;
  };

 private:
  friend class ConfigValueInfo;

  struct RegisteredValue {
    base::Guid id;
    std::map<std::string, ConfigValueInfo> byTag;
  };

  void Register(const ConfigValueInfo& value, bool isFirstBuild);
  const RegisteredValue* Find(const base::Guid& id) const;

  static thread_local Build* build;
  std::map<base::Guid, std::map<std::string, OverrideInfo, std::less<>>> overrides;
  std::vector<RegisteredValue> values;
};

// The manager of a configuration class, whose constructor makes all of its ConfigValue members.
template <class Config>
class ConfigManagerOf final : public ConfigManager {
 public:
  // Builds a first object to learn which values there are.
  template <class... Arguments>
  explicit ConfigManagerOf(Arguments... arguments)
      : make([arguments...] { return std::make_shared<const Config>(arguments...); }) {
    const Build first{*this, DefaultTag, true};
    make();
  }

  std::shared_ptr<const Config> CreateConfig(const std::string& tags = DefaultTag) {
    const Build build{*this, tags};
    return make();
  }

 private:
  std::function<std::shared_ptr<const Config>()> make;
};

}  // namespace shared
