#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "foundation/message_bus.h"
#include "shared/design/tables.h"
#include "shared/domains/matchmaking.h"

namespace interfaces {

struct RuleSetMessages {
  struct RuleSetUpdated : foundation::IBusMessage {
    std::string RuleSet;
  };
  struct PlayerCountUpdated : foundation::IBusMessage {
    int PlayerCount = 0;
  };
};

// Remembers which rules and how many players the player has chosen for each category of tables.
class IRuleSetService {
 public:
  virtual ~IRuleSetService() = default;
  virtual std::string GetCurrentRuleSet(const std::string& categoryId, const std::string& defaultValue) const = 0;
  virtual void SetRuleSet(const std::string& categoryId, const std::string& ruleSetId) = 0;
  virtual int GetDefaultPlayerCount(const std::string& categoryId) const = 0;
  virtual int GetCurrentPlayerCount(const std::string& categoryId) const = 0;
  virtual int GetCurrentPlayerCount(const std::string& categoryId, int defaultValue) const = 0;
  virtual void SetPlayerCount(const std::string& categoryId, int playerCount) = 0;
  virtual std::string GetDefaultRuleSetForTableGroupCategory(const std::string& categoryId) const = 0;
  virtual std::string GetDefaultDeckForRuleSetByMarket(const std::string& ruleSetId,
                                                       const std::string& market) const = 0;
  virtual std::vector<std::string> GetAvailableDecksForRulesByMarket(const std::string& ruleSetId,
                                                                     const std::string& market) const = 0;
  virtual std::string GetRulesetByFeatureFlag() const = 0;
  // None when the game has no such option.
  virtual std::optional<std::string> TryGetRulesetOption(const std::string& optionKey) const = 0;
};

// The tables of a game, from its design.
class ITableGroupProvider {
 public:
  virtual ~ITableGroupProvider() = default;
  virtual std::vector<const shared::ITableGroupDefinition*> GetAllTableGroupDefinitions() const = 0;
  // Without tables when the design lacks the group.
  virtual const shared::ITableGroupDefinition& GetTableGroupDefinition(const std::string& tableGroupId) const = 0;
  virtual std::optional<shared::TableDefinition> GetTableDefinition(const std::string& tableGroupId,
                                                                    const std::string& tableId) const = 0;
  virtual std::map<std::string, std::string> GetTableTicketData(const std::string& tableGroupId,
                                                                const std::string& tableId) const = 0;
  virtual std::string GetDefaultTableGroupCategoryId() const = 0;
  // For the number of players that is chosen for the category.
  virtual std::string GetTableGroupIdByCategoryId(const std::string& categoryId) const = 0;
  virtual std::string GetTableGroupIdByCategoryId(const std::string& categoryId, int playerCount) const = 0;
  virtual int GetTableGroupUnlockLevel(const std::string& tableGroupId) const = 0;
  virtual std::map<std::string, std::string> GetFeatureFlagsForTicketData() const = 0;
  virtual std::string GetTableTicketId(const std::string& tableGroupId, const std::string& tableId) const = 0;
};

// Leads the player to a table, if he may sit there.
class ITablesService {
 public:
  virtual ~ITablesService() = default;
  virtual void PlayTable(const shared::ITableGroupDefinition& tableGroup, const shared::TableDefinition& table,
                         const std::string& startedFrom) = 0;
  virtual void PlayTableWithTicketData(shared::TicketData ticketData) = 0;
  // What a ticket is worth at the table, as text; empty for other items.
  virtual std::string GetTableTicketValue(const shared::Item& item) const = 0;
};

}  // namespace interfaces
