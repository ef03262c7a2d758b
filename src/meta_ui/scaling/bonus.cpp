#include "meta_ui/scaling/bonus.h"

#include <algorithm>
#include <cmath>

#include "shell/texts/text_format.h"

namespace meta_ui {

int ScalingBonus::PercentOf(float factor) {
  return static_cast<int>(std::nearbyint((factor - 1) * 100));
}

std::string ScalingBonus::TextOf(float factor) {
  return "+" + shell::GetFormattedPercent(PercentOf(factor));
}

bool ScalingBonus::IsShown(const shared::EcoScalingFeature& feature, backend::IFeatureFlagsService& featureFlags) {
  return feature.FeatureId != shared::EcoScalingFeatureIds::CollectionRewards ||
         featureFlags.IsOn(backend::BaseFeatureFlags::StickerCollectionEnabled);
}

const shared::EcoScalingFeature* ScalingBonus::FindFeature(const shared::EcoScalingTier& tier,
                                                           const std::string& featureId) {
  const auto found = std::find_if(tier.Features.begin(), tier.Features.end(),
                                  [&](const auto& feature) { return feature.FeatureId == featureId; });
  return found == tier.Features.end() ? nullptr : &*found;
}

}  // namespace meta_ui
