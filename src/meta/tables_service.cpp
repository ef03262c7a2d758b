#include "meta/tables_service.h"

#include <algorithm>

#include "base/log.h"
#include "interfaces/blimp_messages.h"
#include "shared/design/item_list.h"

namespace meta {

using shared::ItemConstants;
using shared::ItemListExtensions;
using shared::TableGroupCategoryIds;
using shared::TicketDataConstants;

const shared::ITableGroupDefinition& ATableGroupProvider::GetTableGroupDefinition(
    const std::string& tableGroupId) const {
  for (const auto* group : GetAllTableGroupDefinitions()) {
    if (group->GetTableGroupId() == tableGroupId) return *group;
  }
  // No exception, since the lobby has to open: there the player can choose other tables.
  base::LogError("Missing table group definition for ID '{}'", tableGroupId);
  static const shared::TableGroupDefinition<shared::TableDefinition> none;
  return none;
}

std::optional<shared::TableDefinition> ATableGroupProvider::GetTableDefinition(const std::string& tableGroupId,
                                                                               const std::string& tableId) const {
  for (shared::TableDefinition& table : GetTableGroupDefinition(tableGroupId).GetTables()) {
    if (table.TableId == tableId) return std::move(table);
  }
  return std::nullopt;
}

std::map<std::string, std::string> ATableGroupProvider::GetTableTicketData(const std::string& tableGroupId,
                                                                           const std::string& tableId) const {
  auto data = GetTableGroupDefinition(tableGroupId).GetGroupTicketData();
  const auto table = GetTableDefinition(tableGroupId, tableId);
  if (table) {
    for (const auto& [key, value] : table->TableTicketData) data[key] = value;
  }
  return data;
}

std::string ATableGroupProvider::GetTableGroupIdByCategoryId(const std::string& categoryId) const {
  return GetTableGroupIdByCategoryId(categoryId, ruleSetService->GetCurrentPlayerCount(categoryId));
}

int ATableGroupProvider::GetTableGroupUnlockLevel(const std::string& tableGroupId) const {
  const auto tables = GetTableGroupDefinition(tableGroupId).GetTables();
  return tables.empty() ? 0 : tables.front().UnlockLevel;
}

std::string ATableGroupProvider::GetTableTicketId(const std::string& tableGroupId, const std::string& tableId) const {
  return ItemConstants::GetTableTicketId(GetTableGroupDefinition(tableGroupId).GetTableGroupCategoryId(), tableId);
}

void TablesService::PlayTable(const shared::ITableGroupDefinition& tableGroup, const shared::TableDefinition& table,
                              const std::string& startedFrom) {
  const std::string& category = tableGroup.GetTableGroupCategoryId();
  const int playerCount = ruleSetService->GetCurrentPlayerCount(category);
  const std::string usualRules = ruleSetService->GetDefaultRuleSetForTableGroupCategory(category);
  // The player may have changed the number of players since `tableGroup` was shown.
  PlayTableWithTicketData(
      {.TableGroupId = tableGroupProvider->GetTableGroupIdByCategoryId(category, playerCount),
       .TableId = table.TableId,
       .Data = {{TicketDataConstants::RulesetKey, ruleSetService->GetCurrentRuleSet(category, usualRules)},
                {TicketDataConstants::NumberOfPlayersKey, std::to_string(playerCount)},
                {TicketDataConstants::StartedFromKey, startedFrom}}});
}

void TablesService::PlayTableWithTicketData(shared::TicketData ticketData) {
  const auto table = tableGroupProvider->GetTableDefinition(ticketData.TableGroupId, ticketData.TableId);
  if (!table) {
    throw base::Error("The table group '" + ticketData.TableGroupId + "' has no table '" + ticketData.TableId + "'");
  }
  const auto* profile = playerProfileService->MyPublicProfile();
  if (!profile || profile->Level < table->UnlockLevel) {
    messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{
        {}, l10n->GetText("Generic.PlayerLevelUnlock", {std::to_string(table->UnlockLevel)})});
    return;
  }
  const auto& held = inventoryService->Inventory();
  const std::string ticketId = tableGroupProvider->GetTableTicketId(ticketData.TableGroupId, ticketData.TableId);
  const auto* missing = ItemListExtensions::FindMissing(held, table->EntryCost);
  if (missing && !ItemListExtensions::GetItem(held, ticketId)) {
    inventoryService->ShowOutOfCurrencyPopup(*missing);
    return;
  }

  // Each overrides the one before: the design, the caller, the flags.
  auto data = tableGroupProvider->GetTableTicketData(ticketData.TableGroupId, ticketData.TableId);
  for (const auto& [key, value] : ticketData.Data) data[key] = value;
  for (const auto& [key, value] : tableGroupProvider->GetFeatureFlagsForTicketData()) data[key] = value;
  ticketData.Data = std::move(data);
  mainState->StartCoreGameEvent().Trigger(std::move(ticketData));
}

std::string TablesService::GetTableTicketValue(const shared::Item& item) const {
  if (!ItemConstants::IsTableTicketId(item.Id)) return "";
  const std::string groupId = tableGroupProvider->GetTableGroupIdByCategoryId(
      TableGroupCategoryIds::FixedEntry, ruleSetService->GetCurrentPlayerCount(TableGroupCategoryIds::FixedEntry));
  auto tables = tableGroupProvider->GetTableGroupDefinition(groupId).GetTables();
  std::stable_sort(tables.begin(), tables.end(),
                   [](const auto& left, const auto& right) { return left.UnlockLevel < right.UnlockLevel; });
  const int number = item.Id.back() - '0';
  if (number < 1 || number > static_cast<int>(tables.size())) return "";
  const int value = tables[static_cast<std::size_t>(number - 1)].TableValue;
  if (value <= 999) return std::to_string(value);
  return l10n->GetText("TableTickets.EntryValue", {fmt::format("{:.7g}", static_cast<float>(value) / 1000)});
}

}  // namespace meta
