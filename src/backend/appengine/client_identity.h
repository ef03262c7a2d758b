#pragma once

#include <string>

#include "base/container.h"
#include "interfaces/build_time_settings.h"
#include "interfaces/game_config.h"
#include "platform/device_identity.h"
#include "platform/net/http_client.h"

namespace backend {

// What every call tells about the app and the device. The same for a whole run.
class ClientIdentity {
 public:
  void Initialize();
  platform::HttpHeaders GetHeaders() const;

 private:
  base::Inject<platform::IDeviceIdentity> deviceIdentity;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;

  int googleAppUid = 0;
};

}  // namespace backend
