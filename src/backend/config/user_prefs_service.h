#pragma once

#include <memory>
#include <optional>
#include <string>

#include "backend/firebase/firebase_service.h"
#include "base/container.h"
#include "foundation/message_bus.h"
#include "interfaces/app_messages.h"
#include "interfaces/game_config.h"
#include "interfaces/user_prefs.h"
#include "platform/local_preferences.h"

namespace backend {

// Kept on this device, separately for each game, environment and player.
class LocalUserPrefsProvider final : public interfaces::IUserPrefsProvider {
 public:
  LocalUserPrefsProvider(platform::ILocalPreferences& localPreferences, const interfaces::GameConfig& gameConfig,
                         const std::string& userId);

  base::Task<> Load() override { return base::Task<>::Done(); }
  base::Task<> Save() override;
  void SetString(const std::string& key, const std::string& value) override {
    preferences.SetString(prefix + key, value);
  }
  std::optional<std::string> GetString(const std::string& key) const override;
  void SetInt(const std::string& key, int value) override { preferences.SetInt(prefix + key, value); }
  int GetInt(const std::string& key, int defaultValue = 0) const override {
    return preferences.GetInt(prefix + key, defaultValue);
  }
  void SetBool(const std::string& key, bool value) override { SetInt(key, value ? 1 : 0); }
  bool GetBool(const std::string& key, bool defaultValue = false) const override {
    return GetInt(key, defaultValue ? 1 : 0) == 1;
  }

 private:
  platform::ILocalPreferences& preferences;
  std::string prefix;
};

// Kept in a document of the player, which follows him to his other devices.
class FirestoreUserPrefsProvider final : public interfaces::IUserPrefsProvider, public base::Owner {
 public:
  explicit FirestoreUserPrefsProvider(platform::DocumentReference document) : documentReference(std::move(document)) {}
  ~FirestoreUserPrefsProvider() override { EndWork(); }

  base::Task<> Load() override;
  // Writes only when something has changed, and is done when the last write is. What could not be written goes out with
  // the next save.
  base::Task<> Save() override;
  void SetString(const std::string& key, const std::string& value) override { Set(key, value); }
  std::optional<std::string> GetString(const std::string& key) const override;
  void SetInt(const std::string& key, int value) override { Set(key, value); }
  int GetInt(const std::string& key, int defaultValue = 0) const override;
  void SetBool(const std::string& key, bool value) override { Set(key, value); }
  bool GetBool(const std::string& key, bool defaultValue = false) const override;

 private:
  void Set(const std::string& key, shared::DocumentValue value);
  base::Task<> Write();

  platform::DocumentReference documentReference;
  shared::DocumentMap data;
  bool isDirty = false;
  base::Task<> lastWrite = base::Task<>::Done();
};

class UserPrefsService final : public interfaces::IUserPrefsService, public base::Owner {
 public:
  base::Task<> InitializeUserPrefs(const std::string& userId) override;
  interfaces::IUserPrefsProvider* Local() const override { return local.get(); }
  interfaces::IUserPrefsProvider* Remote() const override { return remote.get(); }
  base::Task<> Save() override;

 private:
  void OnApplicationFocus(const interfaces::AppMessages::OnApplicationFocus& message);

  base::Inject<IFirebaseService> firebaseService;
  base::Inject<FirebaseSettings> firebaseSettings;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<platform::ILocalPreferences> localPreferences;

  std::unique_ptr<LocalUserPrefsProvider> local;
  std::unique_ptr<FirestoreUserPrefsProvider> remote;
};

}  // namespace backend
