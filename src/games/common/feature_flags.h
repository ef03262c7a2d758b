#pragma once

#include "backend/config/feature_flags_service.h"
#include "shared/config/markets.h"

namespace games {

// The switches that every game knows, for developers.
inline backend::DefaultFeatureFlags CommonFeatureFlags() {
  using Flags = shared::DebugFeatureFlags;
  return {{{Flags::UseAnonymousSignIn, false},
           {Flags::HumanPlayerCountDebugPopupEnabled, false},
           {Flags::IsOnboardingEnabled, true}}};
}

}  // namespace games
