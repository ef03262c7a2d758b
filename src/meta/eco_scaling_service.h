#pragma once

#include <string>
#include <vector>

#include "backend/config/config_service.h"
#include "base/container.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/player_profile.h"
#include "interfaces/vip_rank_service.h"

namespace meta {

class EcoScalingService final : public interfaces::IEcoScalingService {
 public:
  int GetCurrentTierForEcoScalingGroup(const std::string& groupId) const override;
  const shared::EcoScalingGroup* GetEcoScalingGroup(const std::string& groupId) const override;
  std::optional<shared::EcoScalingHelperShared::Rule> GetEcoScalingPack(const std::string& packId) const override;
  std::optional<shared::PackDefinition> GetScaledPackDefinition(const std::string& packId) const override;
  std::vector<std::string> GetEcoScalingGroupIdsForPackageId(const std::string& packId) const override;
  float GetCurrentScaleFactor(const std::string& groupId, const std::string& featureId) const override;
  std::optional<std::vector<shared::Item>> GetDropTableRewards(const std::string& packageId) const override;
  std::vector<shared::Item> GetScaledDropTableRewards(const std::string& packageId) const override;

 private:
  const shared::PackDefinition* FindPack(const std::string& packId) const;
  const std::map<std::string, int>& GetTiers() const;
  // Players who don't see the VIP ranks don't see their bonuses either.
  std::vector<std::string> GetIgnoredGroups() const;

  // The first one that scales a pack wins.
  const std::vector<std::string> activeScalingGroups{shared::EcoScalingIds::LeagueScalingGroupId,
                                                     shared::EcoScalingIds::VipScalingGroupId};
  base::Inject<backend::ConfigService> configService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IVipRankService> vipRankService;
};

}  // namespace meta
