#pragma once

#include <string>

#include "backend/config/feature_flags_service.h"
#include "shared/design/eco_scaling.h"

namespace meta_ui {

// What a factor of the economy's scaling brings, in per cent. Halves go to the even number.
struct ScalingBonus {
  static int PercentOf(float factor);
  // "+20%"
  static std::string TextOf(float factor);
  // Players without stickers have nothing to gain from them.
  static bool IsShown(const shared::EcoScalingFeature& feature, backend::IFeatureFlagsService& featureFlags);
  // Null where the tier has no such feature.
  static const shared::EcoScalingFeature* FindFeature(const shared::EcoScalingTier& tier, const std::string& featureId);
};

}  // namespace meta_ui
