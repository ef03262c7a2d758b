#pragma once

#include "backend/config/feature_flags_service.h"

namespace games {

// The flags before login: those that all games share, and `ofThisGame`. Login can only change flags that are listed;
// all others are off.
inline backend::DefaultFeatureFlags DefaultFlags(std::map<std::string, bool> ofThisGame) {
  using Flags = backend::BaseFeatureFlags;
  using Developers = shared::DebugFeatureFlags;
  ofThisGame.insert({{Developers::UseAnonymousSignIn, false},
                     {Developers::HumanPlayerCountDebugPopupEnabled, false},
                     {Developers::IsOnboardingEnabled, true},
                     {Flags::EnableRateMeFlow, true},
                     {Flags::VideoAdsDailyWheel, false},
                     {Flags::VideoAdsFreeChips, false},
                     {Flags::AgeCheckEnabled, false},
                     {Flags::VipSystemEnabled, true},
                     {Flags::HideVipSystemNonPayers, false},
                     {Flags::FacebookEnabled, true}});
  return {std::move(ofThisGame)};
}

}  // namespace games
