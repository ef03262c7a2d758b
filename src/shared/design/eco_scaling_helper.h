#pragma once

#include <map>
#include <optional>

#include "shared/design/eco_scaling.h"

namespace shared {

// The economy's scaling, by the same rules in the app and on the service.
struct EcoScalingHelperShared {
  using Items = std::vector<Item>;
  using Tiers = std::map<std::string, int>;

  // The rule that applies to a pack, and where it comes from.
  struct Rule {
    EcoScalingPack Pack;
    std::string EcoScalingGroupId;
    shared::EcoScalingFeature EcoScalingFeature;
    std::vector<AffectedItem> AffectedItems;
  };

  // 0 for a group without an entry.
  static int GetCurrentTierForEcoScalingGroup(const Tiers& tiers, const std::string& groupId);

  // The same, but the last tier that the group has: a later design may have fewer than the player has climbed.
  static int GetCurrentTier(const EcoScalingGroup& group, const Tiers& tiers);

  // The first rule in the order of the active groups; none when the pack is not scaled.
  static std::optional<Rule> GetEcoScalingPack(const std::vector<EcoScalingGroup>& groups,
                                               const std::vector<std::string>& activeGroups, const Tiers& tiers,
                                               const PackDefinition& pack,
                                               const std::vector<std::string>& ignoredGroups = {});

  // The pack as this player sees it; none when it or its replacement does not exist.
  static std::optional<PackDefinition> GetScaledPackDefinition(const std::vector<EcoScalingGroup>& groups,
                                                               const std::vector<PackDefinition>& packs,
                                                               const std::vector<std::string>& activeGroups,
                                                               const Tiers& tiers, const std::string& packId,
                                                               const std::vector<std::string>& ignoredGroups = {});

  // The ids of the pack's own features, then a group's id for every feature of its tier that names the pack.
  static std::vector<std::string> GetEcoScalingGroupIdsForPackageId(const std::vector<EcoScalingGroup>& groups,
                                                                    const std::vector<std::string>& activeGroups,
                                                                    const Tiers& tiers, const PackDefinition& pack);

  // How much the player's tier scales the feature; 1 when it doesn't.
  static float GetFeatureScaleFactor(const std::vector<EcoScalingGroup>& groups, const std::string& groupId,
                                     const Tiers& tiers, const std::string& featureId);

  static Item GetScaledItem(const Item& item, float factor);
  static Item GetScaledItem(const Item& item, float factor, const std::vector<AffectedItem>& affectedItems);
  static Items GetScaledItemList(const Items& items, float factor);
  static Items GetScaledItemList(const Items& items, float factor, const std::vector<AffectedItem>& affectedItems);
};

}  // namespace shared
