#include "shared/design/eco_scaling_helper.h"

#include <algorithm>

#include "base/collections.h"
#include "shared/design/amounts.h"

namespace shared {
namespace {

using Helper = EcoScalingHelperShared;

// Null for an unknown group, or one without tiers.
const EcoScalingGroup* FindGroup(const std::vector<EcoScalingGroup>& groups, const std::string& groupId) {
  const auto* group = base::FindBy(groups, &EcoScalingGroup::EcoScalingGroupId, groupId);
  return group && !group->Tiers.empty() ? group : nullptr;
}

// Those in force for the player.
const std::vector<EcoScalingFeature>& FeaturesOf(const EcoScalingGroup& group, const Helper::Tiers& tiers) {
  return group.Tiers[static_cast<std::size_t>(Helper::GetCurrentTier(group, tiers))].Features;
}

const EcoScalingPack* FindRule(const EcoScalingFeature& feature, const std::string& packId) {
  return base::FindBy(feature.Packs, &EcoScalingPack::PackId, packId);
}

}  // namespace

int Helper::GetCurrentTierForEcoScalingGroup(const Tiers& tiers, const std::string& groupId) {
  const auto found = tiers.find(groupId);
  return found == tiers.end() ? 0 : found->second;
}

int Helper::GetCurrentTier(const EcoScalingGroup& group, const Tiers& tiers) {
  const int last = std::max(static_cast<int>(group.Tiers.size()) - 1, 0);
  return std::clamp(GetCurrentTierForEcoScalingGroup(tiers, group.EcoScalingGroupId), 0, last);
}

std::optional<Helper::Rule> Helper::GetEcoScalingPack(const std::vector<EcoScalingGroup>& groups,
                                                      const std::vector<std::string>& activeGroups, const Tiers& tiers,
                                                      const PackDefinition& pack,
                                                      const std::vector<std::string>& ignoredGroups) {
  for (const std::string& groupId : activeGroups) {
    if (base::Contains(ignoredGroups, groupId)) continue;
    const EcoScalingGroup* group = FindGroup(groups, groupId);
    if (!group) continue;
    for (const shared::EcoScalingFeature& feature : FeaturesOf(*group, tiers)) {
      const bool isNamed = std::any_of(pack.EcoScaleFeatures.begin(), pack.EcoScaleFeatures.end(),
                                       [&](const EcoFeatureId& id) { return id.Id == feature.FeatureId; });
      if (isNamed) return Rule{{pack.Id, feature.FeatureScaleFactor, {}}, groupId, feature, group->AffectedItems};
      if (const auto* rule = FindRule(feature, pack.Id)) return Rule{*rule, groupId, feature, group->AffectedItems};
    }
  }
  return std::nullopt;
}

std::optional<PackDefinition> Helper::GetScaledPackDefinition(const std::vector<EcoScalingGroup>& groups,
                                                              const std::vector<PackDefinition>& packs,
                                                              const std::vector<std::string>& activeGroups,
                                                              const Tiers& tiers, const std::string& packId,
                                                              const std::vector<std::string>& ignoredGroups) {
  const PackDefinition* pack = base::FindBy(packs, &PackDefinition::Id, packId);
  if (!pack) return std::nullopt;
  PackDefinition scaled = *pack;
  const auto rule = GetEcoScalingPack(groups, activeGroups, tiers, *pack, ignoredGroups);
  if (!rule) return scaled;
  if (!rule->Pack.ReplacementPackId.empty()) {
    const PackDefinition* replacement = base::FindBy(packs, &PackDefinition::Id, rule->Pack.ReplacementPackId);
    if (!replacement) return std::nullopt;
    scaled.CreditItems = replacement->CreditItems;
    scaled.CreditTimer = replacement->CreditTimer;
    scaled.CreditDropTable = replacement->CreditDropTable;
  } else if (rule->Pack.ScaleFactor) {
    scaled.CreditItems = GetScaledItemList(scaled.CreditItems, *rule->Pack.ScaleFactor, rule->AffectedItems);
    scaled.CreditTimer = GetScaledItemList(scaled.CreditTimer, *rule->Pack.ScaleFactor, rule->AffectedItems);
  }
  return scaled;
}

std::vector<std::string> Helper::GetEcoScalingGroupIdsForPackageId(const std::vector<EcoScalingGroup>& groups,
                                                                   const std::vector<std::string>& activeGroups,
                                                                   const Tiers& tiers, const PackDefinition& pack) {
  std::vector<std::string> ids;
  for (const EcoFeatureId& feature : pack.EcoScaleFeatures) ids.push_back(feature.Id);
  for (const std::string& groupId : activeGroups) {
    const EcoScalingGroup* group = FindGroup(groups, groupId);
    if (!group) continue;
    for (const shared::EcoScalingFeature& feature : FeaturesOf(*group, tiers))
      if (FindRule(feature, pack.Id)) ids.push_back(groupId);
  }
  return ids;
}

float Helper::GetFeatureScaleFactor(const std::vector<EcoScalingGroup>& groups, const std::string& groupId,
                                    const Tiers& tiers, const std::string& featureId) {
  const EcoScalingGroup* group = FindGroup(groups, groupId);
  if (!group) return 1;
  const auto* feature = base::FindBy(FeaturesOf(*group, tiers), &shared::EcoScalingFeature::FeatureId, featureId);
  return feature ? feature->FeatureScaleFactor : 1;
}

Item Helper::GetScaledItem(const Item& item, float factor) {
  return {item.Id, ScaleAmount(item.Amount, factor)};
}

Item Helper::GetScaledItem(const Item& item, float factor, const std::vector<AffectedItem>& affectedItems) {
  const bool isAffected = std::any_of(affectedItems.begin(), affectedItems.end(),
                                      [&](const AffectedItem& affected) { return affected.Id == item.Id; });
  return isAffected ? GetScaledItem(item, factor) : item;
}

Helper::Items Helper::GetScaledItemList(const Items& items, float factor) {
  Items scaled;
  for (const Item& item : items) scaled.push_back(GetScaledItem(item, factor));
  return scaled;
}

Helper::Items Helper::GetScaledItemList(const Items& items, float factor,
                                        const std::vector<AffectedItem>& affectedItems) {
  Items scaled;
  for (const Item& item : items) scaled.push_back(GetScaledItem(item, factor, affectedItems));
  return scaled;
}

}  // namespace shared
