#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

namespace platform {

// One for each run of the app, by which the service tells a player's windows apart.
const std::string& SessionId();

// Identifies this device. Guests sign in with its id; the signature of the app tells test players apart.
class IDeviceIdentity {
 public:
  virtual ~IDeviceIdentity() = default;
  // Throws when the device can't provide one.
  virtual std::string GetDeviceId() = 0;
  virtual std::optional<std::int32_t> GetSignatureHash() = 0;
};

// On a desktop: a random id, created once and kept in a private file in the player's data folder. The app isn't signed.
class LocalDeviceIdentity final : public IDeviceIdentity {
 public:
  explicit LocalDeviceIdentity(std::filesystem::path playerDataFolder) : dataFolder(std::move(playerDataFolder)) {}
  std::string GetDeviceId() override;
  std::optional<std::int32_t> GetSignatureHash() override;

 private:
  std::filesystem::path dataFolder;
};

}  // namespace platform
