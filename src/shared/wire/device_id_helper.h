#pragma once

#include <string>
#include <string_view>

#include "base/codec.h"

namespace shared {

struct DeviceIdHelper {
  // The proof that a device may open its guest account. The salt is a secret of the deployment: the service makes it at
  // its first start and lets the apps of its own machine read it.
  static std::string HashDeviceId(std::string_view deviceId, std::string_view salt) {
    return base::ToHex(base::Md5(base::AsBytes(std::string{deviceId}.append(salt))));
  }
};

}  // namespace shared
