#pragma once

#include "backend/config/feature_flags_service.h"
#include "shared/conditions/value_registry.h"

namespace shell {

// What conditions of messages can read. The backend checks all but these flags before it sends a message.
struct IntercomContext : shared::ValueContext {
  backend::IFeatureFlagsService* FeatureFlagsService = nullptr;
};

struct IntercomConditionValueRegistry {
  static const shared::ValueRegistry<IntercomContext>& Registry();
};

}  // namespace shell
