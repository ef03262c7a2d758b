#pragma once

#include <string>

#include "shared/design/levels.h"
#include "shared/design/profile.h"

namespace interfaces {

// The ranks that a player climbs by buying.
class IVipRankService {
 public:
  virtual ~IVipRankService() = default;
  // Whether this player sees the ranks at all, at the moment of the call.
  virtual bool IsVipSystemEnabled() const = 0;
  // The scaling group of IEcoScalingService that follows these ranks.
  virtual std::string GetEcoScalingGroupId() const = 0;
  virtual const shared::VipRankInfo& GetVipRankInfo() const = 0;
  // Rank and points before the last `points` were gained.
  virtual shared::VipRankInfo GetVipRankInfoBefore(const shared::VipRankInfo& info, int points) const = 0;
  virtual const shared::VipRankDefinition& GetVipRankDefinition(int rank) const = 0;
  virtual bool IsMaxRank(int rank) const = 0;
};

}  // namespace interfaces
