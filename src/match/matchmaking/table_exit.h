#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "base/container.h"
#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "interfaces/fade_transition_service.h"
#include "interfaces/inventory.h"
#include "interfaces/main_state.h"
#include "interfaces/tables.h"
#include "interfaces/tickets.h"
#include "match/connection/match_model.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// The ways from a table: back to the lobby, or on to the next match.
class TableExit final : public std::enable_shared_from_this<TableExit>, public base::Owner {
 public:
  // Darkens the screen first. The referrer says why: "LeaveTable", "BackToLobby" and the like. Only the first call has
  // an effect.
  base::Task<> SwitchToLobby(std::string referrer);

  // For a match that the service has given up. The lobby tells the player what became of it.
  base::Task<> LeaveLostMatch();

  // For the buttons of views, which may outlive the match: then they do nothing.
  std::function<void()> BackToLobbyAction() { return WhileAlive(&TableExit::BackToLobby); }
  std::function<void()> RematchAction() { return WhileAlive(&TableExit::Rematch); }

  // Tells a player who was away for too long that an agent has replaced him, and offers the lobby or another match.
  void OpenKickedOutPopup();
  // What the player lacks to pay for another match at this table; none when he can.
  std::optional<shared::Item> FindMissingEntry() const;

 private:
  std::function<void()> WhileAlive(base::Task<> (TableExit::*action)());
  base::Task<> BackToLobby() { return SwitchToLobby("BackToLobby"); }
  base::Task<> Rematch();
  base::Task<> BackToLobbyAfterTimeout();
  base::Task<> RematchAfterTimeout();
  base::Task<> Resolve(bool forceClose, std::string resolveFrom);

  base::Inject<MatchModel> matchModel;
  base::Inject<interfaces::IMainState> mainState;
  base::Inject<interfaces::IFadeTransitionService> fadeTransitionService;
  base::Inject<interfaces::ITicketService> ticketService;
  base::Inject<interfaces::ITablesService> tablesService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;

  bool isLeaving = false;
};

}  // namespace match
