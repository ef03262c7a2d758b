#pragma once

#include "meta/tables_service.h"

namespace games {

// The tables of a game that has a group of them for each number of players.
class CountedTableGroupProvider : public meta::ATableGroupProvider {
 public:
  using Groups = std::vector<shared::TableGroupDefinition<shared::TableDefinition>>;
  using GroupsOf = const Groups& (shared::SharedConfig::*)() const;
  // `tableGroups` returns the game's groups from the design data.
  explicit CountedTableGroupProvider(GroupsOf tableGroups) : groups(tableGroups) {}

  using ATableGroupProvider::GetTableGroupIdByCategoryId;
  std::vector<const shared::ITableGroupDefinition*> GetAllTableGroupDefinitions() const override;
  std::string GetDefaultTableGroupCategoryId() const override { return shared::TableGroupCategoryIds::FixedEntry; }
  // "FixedEntry_3"
  std::string GetTableGroupIdByCategoryId(const std::string& categoryId, int playerCount) const override;

 private:
  GroupsOf groups;
};

}  // namespace games
