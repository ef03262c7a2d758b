#include "meta_ui/scaling/bonus.h"

#include <cmath>

#include "base/collections.h"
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
  return base::FindBy(tier.Features, &shared::EcoScalingFeature::FeatureId, featureId);
}

}  // namespace meta_ui
