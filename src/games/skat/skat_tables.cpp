#include "games/skat/skat_tables.h"

#include "base/collections.h"
#include "games/skat/skat_ids.h"
#include "rules/skat/state.h"

namespace skat {

using shared::TableGroupCategoryIds;
using shared::TableGroupIds;

std::string SkatRuleSetService::GetDefaultRuleSetForTableGroupCategory(const std::string&) const {
  return SkatRuleSet::TurnierSkat;
}

std::string SkatRuleSetService::GetDefaultDeckForRuleSetByMarket(const std::string&, const std::string&) const {
  return SkatDeckNames::Classic;
}

std::vector<std::string> SkatRuleSetService::GetAvailableDecksForRulesByMarket(const std::string&,
                                                                               const std::string&) const {
  return {SkatDeckNames::Classic, SkatDeckNames::Modern, SkatDeckNames::Bavarian, SkatDeckNames::BavarianVintage};
}

std::vector<const shared::ITableGroupDefinition*> SkatTableGroupProvider::GetAllTableGroupDefinitions() const {
  std::vector<const shared::ITableGroupDefinition*> groups;
  for (const auto& group : configService->Values().SkatTableGroups()) groups.push_back(&group);
  return groups;
}

shared::SkatTableDefinition SkatTableGroupProvider::GetSkatTable(const std::string& tableGroupId,
                                                                 const std::string& tableId) const {
  for (const auto& group : configService->Values().SkatTableGroups()) {
    if (group.TableGroupId != tableGroupId) continue;
    if (const auto* table = base::FindBy(group.Tables, &shared::SkatTableDefinition::TableId, tableId)) return *table;
  }
  return {};
}

std::string SkatTableGroupProvider::GetTableGroupIdByCategoryId(const std::string& categoryId, int) const {
  if (categoryId != TableGroupCategoryIds::FixedEntry) return categoryId;
  const std::string ruleSet = ruleSetService->GetCurrentRuleSet(categoryId, SkatRuleSet::TurnierSkat);
  return ruleSet == SkatRuleSet::KneipenSkat ? TableGroupIds::FixedEntryKneipenSkat
                                             : TableGroupIds::FixedEntryTurnierSkat;
}

}  // namespace skat
