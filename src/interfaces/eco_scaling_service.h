#pragma once

#include <optional>
#include <string>
#include <vector>

#include "shared/design/eco_scaling_helper.h"

namespace interfaces {

// Packs and rewards as this player sees them: they grow with his league and VIP rank.
class IEcoScalingService {
 public:
  virtual ~IEcoScalingService() = default;
  virtual int GetCurrentTierForEcoScalingGroup(const std::string& groupId) const = 0;
  virtual const shared::EcoScalingGroup* GetEcoScalingGroup(const std::string& groupId) const = 0;
  virtual std::optional<shared::EcoScalingHelperShared::Rule> GetEcoScalingPack(const std::string& packId) const = 0;
  // None when there is no such pack.
  virtual std::optional<shared::PackDefinition> GetScaledPackDefinition(const std::string& packId) const = 0;
  virtual std::vector<std::string> GetEcoScalingGroupIdsForPackageId(const std::string& packId) const = 0;
  virtual float GetCurrentScaleFactor(const std::string& groupId, const std::string& featureId) const = 0;
  virtual std::optional<std::vector<shared::Item>> GetDropTableRewards(const std::string& packageId) const = 0;
  virtual std::vector<shared::Item> GetScaledDropTableRewards(const std::string& packageId) const = 0;
};

}  // namespace interfaces
