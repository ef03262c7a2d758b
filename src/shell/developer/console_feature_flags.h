#pragma once

#include <map>
#include <string>
#include <string_view>

#include "backend/config/feature_flags_service.h"

namespace shell {

// Feature flags that a developer forces on or off, whatever the backend says:
//   FEATURE_FLAGS="ff_ClubsEnabled=on ff_VipSystemEnabled=off" ./run skat --dev
class ConsoleFeatureFlags final : public backend::IFeatureFlagOverrides {
 public:
  explicit ConsoleFeatureFlags(std::string_view assignments);
  std::optional<bool> Find(const std::string& flagId) const override;

 private:
  std::map<std::string, bool> states;
};

}  // namespace shell
