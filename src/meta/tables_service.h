#pragma once

#include "backend/config/config_service.h"
#include "base/container.h"
#include "interfaces/inventory.h"
#include "interfaces/main_state.h"
#include "interfaces/player_profile.h"
#include "interfaces/tables.h"
#include "shell/texts/localization.h"

namespace meta {

// What the tables of all games have in common; a game says which ones it has.
class ATableGroupProvider : public interfaces::ITableGroupProvider {
 public:
  const shared::ITableGroupDefinition& GetTableGroupDefinition(const std::string& tableGroupId) const override;
  std::optional<shared::TableDefinition> GetTableDefinition(const std::string& tableGroupId,
                                                            const std::string& tableId) const override;
  std::map<std::string, std::string> GetTableTicketData(const std::string& tableGroupId,
                                                        const std::string& tableId) const final;
  using interfaces::ITableGroupProvider::GetTableGroupIdByCategoryId;
  std::string GetTableGroupIdByCategoryId(const std::string& categoryId) const final;
  int GetTableGroupUnlockLevel(const std::string& tableGroupId) const final;
  std::map<std::string, std::string> GetFeatureFlagsForTicketData() const override { return {}; }
  std::string GetTableTicketId(const std::string& tableGroupId, const std::string& tableId) const final;

 protected:
  base::Inject<backend::ConfigService> configService;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
};

class TablesService final : public interfaces::ITablesService {
 public:
  void PlayTable(const shared::ITableGroupDefinition& tableGroup, const shared::TableDefinition& table,
                 const std::string& startedFrom) override;
  void PlayTableWithTicketData(shared::TicketData ticketData) override;
  std::string GetTableTicketValue(const shared::Item& item) const override;

 private:
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IMainState> mainState;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
};

}  // namespace meta
