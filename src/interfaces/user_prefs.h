#pragma once

#include <optional>
#include <string>

#include "base/task.h"

namespace interfaces {

struct UserPrefsKeys {
  static constexpr const char* PersonalizedAdsStatus = "PersonalizedAdsStatus";
  static constexpr const char* BatterySaverEnabled = "BatterySaverEnabled";
  static constexpr const char* VibrationsEnabled = "VibrationsEnabled";
  // For this device: reminders are only scheduled while it is on, which is the default.
  static constexpr const char* NotificationsEnabled = "NotificationsEnabled";
  static constexpr const char* InitialSkill = "InitialSkill";
  static constexpr const char* AgeCheckPassed = "AgeCheckPassed";
  static constexpr const char* FtueRulesPopup = "FtueRulesPopup";
};

// Settings of one player and marks of what he has seen, by key.
class IUserPrefsProvider {
 public:
  virtual ~IUserPrefsProvider() = default;
  virtual base::Task<> Load() = 0;
  virtual base::Task<> Save() = 0;
  virtual void SetString(const std::string& key, const std::string& value) = 0;
  virtual std::optional<std::string> GetString(const std::string& key) const = 0;
  std::string GetString(const std::string& key, const std::string& defaultValue) const {
    return GetString(key).value_or(defaultValue);
  }
  virtual void SetInt(const std::string& key, int value) = 0;
  virtual int GetInt(const std::string& key, int defaultValue = 0) const = 0;
  virtual void SetBool(const std::string& key, bool value) = 0;
  virtual bool GetBool(const std::string& key, bool defaultValue = false) const = 0;
};

class IUserPrefsService {
 public:
  virtual ~IUserPrefsService() = default;
  // Called once at each start, with the signed-in user, before anything is read.
  virtual base::Task<> InitializeUserPrefs(const std::string& userId) = 0;
  // On this device only. Both are null before the initialization.
  virtual IUserPrefsProvider* Local() const = 0;
  // Follows the player to his other devices.
  virtual IUserPrefsProvider* Remote() const = 0;
  virtual base::Task<> Save() = 0;
};

}  // namespace interfaces
