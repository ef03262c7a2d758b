#pragma once

#include <string>

#include "backend/config/feature_flags_service.h"
#include "shared/design/eco_scaling.h"

namespace meta_ui {

// The bonus that a scaling factor gives, in per cent. Halves are rounded to even.
struct ScalingBonus {
  static int PercentOf(float factor);
  // "+20%"
  static std::string TextOf(float factor);
  // False for the bonus on stickers while stickers are switched off.
  static bool IsShown(const shared::EcoScalingFeature& feature, backend::IFeatureFlagsService& featureFlags);
  // Null where the tier has no such feature.
  static const shared::EcoScalingFeature* FindFeature(const shared::EcoScalingTier& tier, const std::string& featureId);
};

}  // namespace meta_ui
