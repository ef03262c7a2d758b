#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

namespace platform {

// Who this device is. Guests sign in with its id; the signer of the app tells test players apart.
class IDeviceIdentity {
 public:
  virtual ~IDeviceIdentity() = default;
  // Fails where the device gives none.
  virtual std::string GetDeviceId() = 0;
  virtual std::optional<std::int32_t> GetSignatureHash() = 0;
};

// On a desktop: a random id, made once and kept in the player's data folder for his eyes only. Nobody signs the app.
class LocalDeviceIdentity final : public IDeviceIdentity {
 public:
  explicit LocalDeviceIdentity(std::filesystem::path playerDataFolder) : dataFolder(std::move(playerDataFolder)) {}
  std::string GetDeviceId() override;
  std::optional<std::int32_t> GetSignatureHash() override;

 private:
  std::filesystem::path dataFolder;
};

}  // namespace platform
