#include "meta/eco_scaling_service.h"

#include "base/collections.h"
#include "base/log.h"

namespace meta {

using shared::EcoScalingHelperShared;

const shared::PackDefinition* EcoScalingService::FindPack(const std::string& packId) const {
  return base::FindBy(*configService->Values().Packs, &shared::PackDefinition::Id, packId);
}

const std::map<std::string, int>& EcoScalingService::GetTiers() const {
  static const std::map<std::string, int> none;
  const auto* profile = playerProfileService->MyPrivateProfile();
  return profile ? profile->EcoScalingTiers : none;
}

std::vector<std::string> EcoScalingService::GetIgnoredGroups() const {
  if (vipRankService->IsVipSystemEnabled()) return {};
  return {shared::EcoScalingIds::VipScalingGroupId};
}

int EcoScalingService::GetCurrentTierForEcoScalingGroup(const std::string& groupId) const {
  const auto* group = GetEcoScalingGroup(groupId);
  return group ? EcoScalingHelperShared::GetCurrentTier(*group, GetTiers()) : 0;
}

const shared::EcoScalingGroup* EcoScalingService::GetEcoScalingGroup(const std::string& groupId) const {
  return base::FindBy(*configService->Values().EcoScalingGroups, &shared::EcoScalingGroup::EcoScalingGroupId, groupId);
}

std::optional<EcoScalingHelperShared::Rule> EcoScalingService::GetEcoScalingPack(const std::string& packId) const {
  const auto* pack = FindPack(packId);
  if (!pack) return std::nullopt;
  return EcoScalingHelperShared::GetEcoScalingPack(configService->Values().EcoScalingGroups.Value, activeScalingGroups,
                                                   GetTiers(), *pack, GetIgnoredGroups());
}

std::optional<shared::PackDefinition> EcoScalingService::GetScaledPackDefinition(const std::string& packId) const {
  const auto& values = configService->Values();
  auto scaled = EcoScalingHelperShared::GetScaledPackDefinition(
      values.EcoScalingGroups.Value, values.Packs.Value, activeScalingGroups, GetTiers(), packId, GetIgnoredGroups());
  if (scaled && !vipRankService->IsVipSystemEnabled()) {
    std::erase_if(scaled->CreditItems,
                  [](const shared::Item& item) { return item.Id == shared::ItemConstants::VipPoint; });
  }
  return scaled;
}

std::vector<std::string> EcoScalingService::GetEcoScalingGroupIdsForPackageId(const std::string& packId) const {
  const auto* pack = FindPack(packId);
  if (!pack) return {};
  return EcoScalingHelperShared::GetEcoScalingGroupIdsForPackageId(configService->Values().EcoScalingGroups.Value,
                                                                   activeScalingGroups, GetTiers(), *pack);
}

float EcoScalingService::GetCurrentScaleFactor(const std::string& groupId, const std::string& featureId) const {
  return EcoScalingHelperShared::GetFeatureScaleFactor(configService->Values().EcoScalingGroups.Value, groupId,
                                                       GetTiers(), featureId);
}

std::optional<std::vector<shared::Item>> EcoScalingService::GetDropTableRewards(const std::string& packageId) const {
  const auto* pack = FindPack(packageId);
  if (!pack) {
    base::LogWarning("Invalid PackageId: {}", packageId);
    return std::nullopt;
  }
  const auto& tables = configService->Values().DropTables.Value;
  const auto table = tables.find(pack->CreditDropTable);
  if (table == tables.end()) {
    base::LogWarning("Invalid DropTableId: {}", pack->CreditDropTable);
    return std::nullopt;
  }
  std::vector<shared::Item> rewards;
  for (const auto& entry : table->second) rewards.push_back(entry.Item);
  return rewards;
}

std::vector<shared::Item> EcoScalingService::GetScaledDropTableRewards(const std::string& packageId) const {
  auto rewards = GetDropTableRewards(packageId).value_or(std::vector<shared::Item>{});
  const auto rule = GetEcoScalingPack(packageId);
  if (!rule || !rule->Pack.ScaleFactor) return rewards;
  return EcoScalingHelperShared::GetScaledItemList(rewards, *rule->Pack.ScaleFactor, rule->AffectedItems);
}

}  // namespace meta
