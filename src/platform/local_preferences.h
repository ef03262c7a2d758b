#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <variant>

namespace platform {

// Small values that the device keeps for a player, such as the language he chose.
class ILocalPreferences {
 public:
  virtual ~ILocalPreferences() = default;
  virtual void SetString(const std::string& key, const std::string& value) = 0;
  virtual std::string GetString(const std::string& key, const std::string& defaultValue = "") const = 0;
  virtual void SetInt(const std::string& key, int value) = 0;
  virtual int GetInt(const std::string& key, int defaultValue = 0) const = 0;
  virtual bool HasKey(const std::string& key) const = 0;
  virtual void DeleteKey(const std::string& key) = 0;
  // Writes the changes to disk. The end of the app does so, too.
  virtual void Save() = 0;
};

class LocalPreferences final : public ILocalPreferences {
 public:
  // A file that is missing or unreadable counts as empty.
  explicit LocalPreferences(std::filesystem::path preferencesFile);
  LocalPreferences(const LocalPreferences&) = delete;
  LocalPreferences& operator=(const LocalPreferences&) = delete;
  ~LocalPreferences() override;

  void SetString(const std::string& key, const std::string& value) override { Set(key, value); }
  std::string GetString(const std::string& key, const std::string& defaultValue = "") const override {
    return Get(key, defaultValue);
  }
  void SetInt(const std::string& key, int value) override { Set(key, value); }
  int GetInt(const std::string& key, int defaultValue = 0) const override { return Get(key, defaultValue); }
  bool HasKey(const std::string& key) const override { return values.contains(key); }
  void DeleteKey(const std::string& key) override { isChanged |= values.erase(key) > 0; }
  void Save() override;

 private:
  using Value = std::variant<int, std::string>;

  void Set(const std::string& key, Value value);
  // A value of another kind counts as missing.
  template <class T>
  T Get(const std::string& key, const T& defaultValue) const {
    const auto found = values.find(key);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : defaultValue;
  }

  std::filesystem::path file;
  std::map<std::string, Value> values;
  bool isChanged = false;
};

}  // namespace platform
