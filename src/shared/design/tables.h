#pragma once

#include <map>

#include "shared/design/item.h"

namespace shared {

// A table of the lobby. Games derive their own when their tables need more.
struct TableDefinition {
  std::string TableId;
  // Selects the name and the art of the table.
  int TableTier = 0;
  // Overrides the ticket data of the group.
  std::map<std::string, std::string> TableTicketData;
  int UnlockLevel = 0;
  float Commission = 0;
  std::string LeaguePointItem;
  float LeaguePointFactor = 0;
  std::vector<Item> EntryCost;
  // By place; the lobby shows only those for the first.
  std::vector<std::vector<Item>> Rewards;
  int TableValue = 0;
  bool operator==(const TableDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(TableDefinition, (),
                      (TableId, TableTier, TableTicketData, UnlockLevel, Commission, LeaguePointItem, LeaguePointFactor,
                       EntryCost, Rewards, TableValue))

class ITableGroupDefinition {
 public:
  virtual ~ITableGroupDefinition() = default;
  virtual const std::string& GetTableGroupId() const = 0;
  virtual const std::string& GetTableGroupCategoryId() const = 0;
  virtual const std::map<std::string, std::string>& GetGroupTicketData() const = 0;
  virtual std::vector<TableDefinition> GetTables() const = 0;
};

// The tables of one group; each game has its own kind of table.
template <class Table>
struct TableGroupDefinition final : ITableGroupDefinition {
  std::string TableGroupId;
  std::string TableGroupCategoryId;
  // The ticket data of all tables in the group. A table can override it.
  std::map<std::string, std::string> GroupTicketData;
  std::vector<Table> Tables;

  const std::string& GetTableGroupId() const override { return TableGroupId; }
  const std::string& GetTableGroupCategoryId() const override { return TableGroupCategoryId; }
  const std::map<std::string, std::string>& GetGroupTicketData() const override { return GroupTicketData; }
  std::vector<TableDefinition> GetTables() const override { return {Tables.begin(), Tables.end()}; }

  bool operator==(const TableGroupDefinition& other) const {
    return TableGroupId == other.TableGroupId && TableGroupCategoryId == other.TableGroupCategoryId &&
           GroupTicketData == other.GroupTicketData && Tables == other.Tables;
  }
  BOOST_DESCRIBE_CLASS(TableGroupDefinition, (), (TableGroupId, TableGroupCategoryId, GroupTicketData, Tables), (), ())
};

struct TableGroupIds {
  static constexpr const char* Tutorial = "Tutorial";
  static constexpr const char* FixedEntry = "FixedEntry";
  static constexpr const char* FixedEntryTurnierSkat = "FixedEntryTurnierSkat";
  static constexpr const char* FixedEntryKneipenSkat = "FixedEntryKneipenSkat";
  static constexpr const char* CentSkat = "CentSkat";
  static constexpr const char* ListTournament = "ListTournament";
};

struct TableGroupCategoryIds {
  static constexpr const char* Tutorial = "Tutorial";
  static constexpr const char* FixedEntry = "FixedEntry";
  static constexpr const char* CentSkat = "CentSkat";
  static constexpr const char* ListTournament = "ListTournament";
};

}  // namespace shared
