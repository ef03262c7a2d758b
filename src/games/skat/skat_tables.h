#pragma once

#include "games/common/rule_set_service.h"
#include "meta/tables_service.h"
#include "shared/design/skat_tables.h"

namespace skat {

// Skat is played by three, by tournament or pub rules.
class SkatRuleSetService final : public games::RuleSetService {
 public:
  int GetDefaultPlayerCount(const std::string&) const override { return Players; }
  int GetCurrentPlayerCount(const std::string&) const override { return Players; }
  int GetCurrentPlayerCount(const std::string&, int) const override { return Players; }
  void SetPlayerCount(const std::string&, int) override {}
  std::string GetDefaultRuleSetForTableGroupCategory(const std::string& categoryId) const override;
  std::string GetDefaultDeckForRuleSetByMarket(const std::string& ruleSetId, const std::string& market) const override;
  std::vector<std::string> GetAvailableDecksForRulesByMarket(const std::string& ruleSetId,
                                                             const std::string& market) const override;
  std::string GetRulesetByFeatureFlag() const override { return ""; }
  std::optional<std::string> TryGetRulesetOption(const std::string&) const override { return {}; }

 private:
  static constexpr int Players = 3;
};

// There are two groups of the same tables, one for each set of rules.
class SkatTableGroupProvider final : public meta::ATableGroupProvider {
 public:
  using ATableGroupProvider::GetTableGroupIdByCategoryId;
  std::vector<const shared::ITableGroupDefinition*> GetAllTableGroupDefinitions() const override;
  std::string GetDefaultTableGroupCategoryId() const override { return shared::TableGroupCategoryIds::FixedEntry; }
  std::string GetTableGroupIdByCategoryId(const std::string& categoryId, int playerCount) const override;
  // With the members that only Skat tables have. Empty if there is no such table.
  shared::SkatTableDefinition GetSkatTable(const std::string& tableGroupId, const std::string& tableId) const;
};

}  // namespace skat
