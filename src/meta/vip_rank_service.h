#pragma once

#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "base/container.h"
#include "interfaces/player_profile.h"
#include "interfaces/vip_rank_service.h"

namespace meta {

class VipRankService final : public interfaces::IVipRankService {
 public:
  bool IsVipSystemEnabled() const override;
  std::string GetEcoScalingGroupId() const override;
  const shared::VipRankInfo& GetVipRankInfo() const override;
  shared::VipRankInfo GetVipRankInfoBefore(const shared::VipRankInfo& info, int points) const override;
  const shared::VipRankDefinition& GetVipRankDefinition(int rank) const override;
  bool IsMaxRank(int rank) const override;

 private:
  base::Inject<backend::ConfigService> configService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
};

}  // namespace meta
