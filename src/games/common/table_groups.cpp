#include "games/common/table_groups.h"

namespace games {

std::vector<const shared::ITableGroupDefinition*> CountedTableGroupProvider::GetAllTableGroupDefinitions() const {
  std::vector<const shared::ITableGroupDefinition*> all;
  for (const auto& group : (configService->Values().*groups)()) all.push_back(&group);
  return all;
}

std::string CountedTableGroupProvider::GetTableGroupIdByCategoryId(const std::string& categoryId,
                                                                   int playerCount) const {
  if (categoryId != shared::TableGroupCategoryIds::FixedEntry) return categoryId;
  return categoryId + "_" + std::to_string(playerCount);
}

}  // namespace games
