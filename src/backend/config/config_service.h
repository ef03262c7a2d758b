#pragma once

#include <memory>
#include <optional>
#include <string>

#include "backend/appengine/backend_service.h"
#include "base/container.h"
#include "shared/config/shared_config.h"

namespace backend {

// Holds the game's design: levels, packs, tables and all that designers tune. What the backend has in force takes the
// place of the app's own data. Ask for Values() anew after an update; who keeps the old ones keeps the old design.
class ConfigService final : public base::Owner {
 public:
  explicit ConfigService(shared::DesignFolder design) : manager(std::move(design)) {}
  void Initialize() { ApplyUpdate(); }

  const shared::SharedConfig& Values() const { return *config; }

  // Fetches what the backend has in force. True once anything has ever come. Fails, and stores nothing, when the
  // backend does not answer or a value can't be read.
  base::Task<bool> CheckUpdate();
  // A value that does not fit fails, and the design in force stays.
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
