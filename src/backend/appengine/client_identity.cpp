#include "backend/appengine/client_identity.h"

#include <fmt/format.h>

#include "base/identity.h"
#include "base/log.h"
#include "shared/wire/backend_response.h"

namespace backend {
namespace {

// The number of groups of devices. The backend chooses the version for a device by its group.
constexpr int CookieNumbers = 1000;

}  // namespace

void ClientIdentity::Initialize() {
  base::LogInfo("client_session_id: {}", platform::SessionId());
  try {
    googleAppUid = base::UniformHashingAlgorithm::GetHash(deviceIdentity->GetDeviceId(), CookieNumbers);
  } catch (const std::exception& error) {
    base::LogWarning("The device has no id: {}", error.what());
  }
}

platform::HttpHeaders ClientIdentity::GetHeaders() const {
  using Keys = shared::HttpHeaderKeys;
  return {{Keys::AppVersion, buildTimeSettings->AppVersion},
          {Keys::Platform, shared::FrontendPlatform::Android},
          {Keys::PlatformVersion, gameConfig->PlatformVersion},
          {Keys::SessionId, platform::SessionId()},
          {"Cookie", fmt::format("GOOGAPPUID={}", googleAppUid)}};
}

}  // namespace backend
