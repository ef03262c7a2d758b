#include "meta/vip_rank_service.h"

#include "shared/design/eco_scaling.h"

namespace meta {

using backend::BaseFeatureFlags;

bool VipRankService::IsVipSystemEnabled() const {
  if (!featureFlagsService->IsOn(BaseFeatureFlags::VipSystemEnabled)) return false;
  if (!featureFlagsService->IsOn(BaseFeatureFlags::HideVipSystemNonPayers)) return true;
  const shared::VipRankInfo& info = GetVipRankInfo();
  return info.VipRank > 1 || info.VipPoints > 0;
}

std::string VipRankService::GetEcoScalingGroupId() const {
  return shared::EcoScalingIds::VipScalingGroupId;
}

// Before the login there is no profile; everybody starts at the first rank.
const shared::VipRankInfo& VipRankService::GetVipRankInfo() const {
  static const shared::VipRankInfo beginner;
  const auto* profile = playerProfileService->MyPublicProfile();
  return profile ? profile->VipRankInfo : beginner;
}

shared::VipRankInfo VipRankService::GetVipRankInfoBefore(const shared::VipRankInfo& info, int points) const {
  shared::VipRankInfo before = info;
  while (points > before.VipPoints) {
    points -= before.VipPoints;
    before.VipRank = std::max(1, before.VipRank - 1);
    before.VipPoints = GetVipRankDefinition(before.VipRank).VipPointsToNextLevel;
    // A rank without points would keep this loop going for ever.
    if (before.VipPoints <= 0) return {1, 0};
  }
  before.VipPoints -= points;
  return before;
}

const shared::VipRankDefinition& VipRankService::GetVipRankDefinition(int rank) const {
  static const shared::VipRankDefinition none;
  const auto& ranks = configService->Values().VipRanks.Value;
  return rank >= 1 && rank <= static_cast<int>(ranks.size()) ? ranks[static_cast<std::size_t>(rank - 1)] : none;
}

bool VipRankService::IsMaxRank(int rank) const {
  return rank >= static_cast<int>(configService->Values().VipRanks.Value.size());
}

}  // namespace meta
