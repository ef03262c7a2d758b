#pragma once

#include <memory>
#include <optional>
#include <string>

#include "backend/appengine/backend_service.h"
#include "base/container.h"
#include "shared/config/shared_config.h"

namespace backend {

// Holds the game's design: levels, packs, tables and all that designers tune. The backend's values replace those of the
// app. Call Values() again after ApplyUpdate(), which destroys the old ones.
class ConfigService final : public base::Owner {
 public:
  explicit ConfigService(shared::DesignFolder design) : manager(std::move(design)) {}
  void Initialize() { ApplyUpdate(); }

  const shared::SharedConfig& Values() const { return *config; }

  // Fetches the backend's current values. True if this or an earlier call has found any. Throws, and stores nothing,
  // when the backend does not answer.
  base::Task<bool> CheckUpdate();
  // Values that can't be read stay as the app brought them along.
  void ApplyUpdate() { config = manager.CreateConfig(); }

 private:
  struct Variant {
    base::Guid id;
    std::string revision;
    std::string serializedValue;
  };
  base::Task<std::optional<Variant>> ReadVariant(base::Guid id, std::string revision);
  void SetOverride(const Variant& variant);

  base::Inject<IFirebaseService> firebaseService;
  base::Inject<FirebaseSettings> firebaseSettings;
  base::Inject<IBackendService> backendService;
  base::Inject<BackendSettings> backendSettings;

  shared::ConfigManagerOf<shared::SharedConfig> manager;
  std::shared_ptr<const shared::SharedConfig> config;
  bool hasUpdate = false;
};

}  // namespace backend
