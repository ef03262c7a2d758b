#include "games/romme/romme_tables.h"

#include <algorithm>

#include "rules/romme/rule_set.h"

namespace romme {

using Flags = backend::RommeFeatureFlags;
using shared::TableGroupCategoryIds;

std::string RommeRuleSetService::GetDefaultRuleSetForTableGroupCategory(const std::string& categoryId) const {
  return categoryId == TableGroupCategoryIds::FixedEntry ? GetRulesetByFeatureFlag() : RommeRuleSet::Casual;
}

std::string RommeRuleSetService::GetRulesetByFeatureFlag() const {
  if (featureFlagsService->IsOn(Flags::CasualRuleset)) return RommeRuleSet::Casual;
  return featureFlagsService->IsOn(Flags::ClassicRuleset) ? RommeRuleSet::Classic : RommeRuleSet::Casual;
}

std::optional<std::string> RommeRuleSetService::TryGetRulesetOption(const std::string& optionKey) const {
  const auto value = RommeRuleSet::TryGetRulesetOption<bool>(GetRulesetByFeatureFlag(), optionKey);
  if (!value) return std::nullopt;
  return *value ? "true" : "false";
}

std::string RommeTableGroupProvider::GetTableGroupIdByCategoryId(const std::string& categoryId, int playerCount) const {
  const std::string id = CountedTableGroupProvider::GetTableGroupIdByCategoryId(categoryId, playerCount);
  if (categoryId != TableGroupCategoryIds::FixedEntry || !featureFlagsService->IsOn(Flags::LowCommissionTableGroup))
    return id;
  const std::string cheapId = id + "_low_commission";
  // The flag may be on before the backend's design has these tables.
  const auto groups = GetAllTableGroupDefinitions();
  const bool isThere =
      std::ranges::any_of(groups, [&](const auto* group) { return group->GetTableGroupId() == cheapId; });
  return isThere ? cheapId : id;
}

std::map<std::string, std::string> RommeTableGroupProvider::GetFeatureFlagsForTicketData() const {
  return {{"ExtendedFtue", featureFlagsService->IsOn(Flags::ExtendedFtue) ? "True" : "False"}};
}

}  // namespace romme
