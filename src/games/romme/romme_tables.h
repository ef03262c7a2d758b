#pragma once

#include "games/common/rule_set_service.h"
#include "games/common/table_groups.h"

namespace romme {

// The service's feature flags decide which rules new players start with.
class RommeRuleSetService final : public games::CountedRuleSetService {
 public:
  std::string GetDefaultRuleSetForTableGroupCategory(const std::string& categoryId) const override;
  std::string GetDefaultDeckForRuleSetByMarket(const std::string&, const std::string&) const override { return Deck; }
  std::vector<std::string> GetAvailableDecksForRulesByMarket(const std::string&, const std::string&) const override {
    return {Deck};
  }
  std::string GetRulesetByFeatureFlag() const override;
  // "true" or "false", for the rules that the feature flags choose, not for those that the player has chosen.
  std::optional<std::string> TryGetRulesetOption(const std::string& optionKey) const override;

 private:
  static constexpr const char* Deck = "ModernEnlarged";
};

// A feature flag may lead to tables with a lower commission.
class RommeTableGroupProvider final : public games::CountedTableGroupProvider {
 public:
  RommeTableGroupProvider() : CountedTableGroupProvider(&shared::SharedConfig::RommeTableGroups) {}
  using CountedTableGroupProvider::GetTableGroupIdByCategoryId;
  std::string GetTableGroupIdByCategoryId(const std::string& categoryId, int playerCount) const override;
  std::map<std::string, std::string> GetFeatureFlagsForTicketData() const override;

 private:
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
};

}  // namespace romme
