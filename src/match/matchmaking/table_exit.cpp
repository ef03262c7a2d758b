#include "match/matchmaking/table_exit.h"

#include "base/log.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/connection/popups.h"
#include "shared/design/item_list.h"

namespace match {

using shared::TicketDataConstants;

base::Task<> TableExit::SwitchToLobby(std::string referrer) {
  if (isLeaving) co_return;
  isLeaving = true;
  co_await fadeTransitionService->StartTransitionAsync();
  mainState->SwitchToMetaGameEvent().Trigger(interfaces::SwitchToMetaGameEventData{
      "TableSelection_" + matchModel->CreateTicketData.TableGroupId, std::move(referrer)});
}

void TableExit::OpenKickedOutPopup() {
  uiSystem->Open(
      uiCatalog->CoreGameKickedOutPopup, interfaces::UiCanvasList::ForegroundScreens,
      CoreGameKickedOutPopupUiData{.PressedBackToLobbyAction = WhileAlive(&TableExit::BackToLobbyAfterTimeout),
                                   .PressedRematchAction = WhileAlive(&TableExit::RematchAfterTimeout),
                                   .Ticket = matchModel->Ticket});
}

std::function<void()> TableExit::WhileAlive(base::Task<> (TableExit::*action)()) {
  return [exit = weak_from_this(), action] {
    if (const auto alive = exit.lock()) (*alive.*action)().Forget();
  };
}

base::Task<> TableExit::Rematch() {
  if (const auto missing = FindMissingEntry()) {
    inventoryService->ShowOutOfCurrencyPopup(*missing);
    co_return;
  }
  uiSystem->Close(uiCatalog->MatchEndPopup, interfaces::UiCanvasList::Screens);
  matchModel->CreateTicketData.Data[TicketDataConstants::StartedFromKey] = shared::StartedFromValue::Rematch;
  tablesService->PlayTableWithTicketData(matchModel->CreateTicketData);
}

base::Task<> TableExit::BackToLobbyAfterTimeout() {
  co_await Resolve(false, shared::FinishedFromValue::TimeoutAtTable);
  co_await SwitchToLobby("BackToLobby");
}

base::Task<> TableExit::RematchAfterTimeout() {
  if (FindMissingEntry()) {
    OpenKickedOutPopup();
    messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("NotEnoughCurrencyPopup.Header.item_sc")});
    co_return;
  }
  matchModel->CreateTicketData.Data[TicketDataConstants::StartedFromKey] =
      shared::StartedFromValue::RematchAfterTimeout;
  co_await Resolve(false, shared::FinishedFromValue::TimeoutAtTable);
  mainState->StartCoreGameEvent().Trigger(matchModel->CreateTicketData);
}

base::Task<> TableExit::LeaveLostMatch() {
  try {
    co_await ticketService->CheckAndResolveOpenTickets();
  } catch (const std::exception& error) {
    base::LogError("The ticket is still open: {}", error.what());
  }
  co_await SwitchToLobby("Abort Match");
}

// A ticket that can't be settled here is settled at the next sign-in.
base::Task<> TableExit::Resolve(bool forceClose, std::string resolveFrom) {
  try {
    co_await ticketService->ResolveTicket(matchModel->Ticket.Id, forceClose, std::move(resolveFrom));
  } catch (const std::exception& error) {
    base::LogError("The ticket is still open: {}", error.what());
  }
}

std::optional<shared::Item> TableExit::FindMissingEntry() const {
  const auto& [groupId, tableId, options] = matchModel->CreateTicketData;
  const auto table = tableGroupProvider->GetTableDefinition(groupId, tableId);
  const auto& held = inventoryService->Inventory();
  if (!table || shared::ItemListExtensions::GetItem(held, tableGroupProvider->GetTableTicketId(groupId, tableId)))
    return {};
  const auto* missing = shared::ItemListExtensions::FindMissing(held, table->EntryCost);
  return missing ? std::optional{*missing} : std::nullopt;
}

}  // namespace match
