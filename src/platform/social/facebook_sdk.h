#pragma once

#include <string>
#include <vector>

#include "base/task.h"

namespace platform {

struct FacebookLoginResult {
  // Empty unless it failed.
  std::string Error;
  bool Cancelled = false;
  // Empty unless the player has logged in.
  std::string AccessToken;
};

// The outside network's own library.
class IFacebookSdk {
 public:
  virtual ~IFacebookSdk() = default;
  virtual bool IsInitialized() const = 0;
  virtual base::Task<> Initialize(std::string appId, std::string clientToken) = 0;
  // Shows screens of its own.
  virtual base::Task<FacebookLoginResult> LogInWithReadPermissions(std::vector<std::string> permissions) = 0;
  virtual void SetAdvertiserIdCollectionEnabled(bool isEnabled) = 0;
  virtual void SetAdvertiserTrackingEnabled(bool isEnabled) = 0;
};

}  // namespace platform
