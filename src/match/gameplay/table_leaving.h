#pragma once

#include "base/container.h"
#include "base/event.h"
#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "interfaces/tickets.h"
#include "match/connection/cost_of_leaving.h"
#include "match/connection/match_model.h"
#include "match/gameplay/match_messages.h"
#include "match/matchmaking/table_exit.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// Lets the player leave his match. Once he has confirmed it, the match changes nothing any more, and he gets to the
// lobby in any case.
class TableLeaving final : public base::Owner {
 public:
  // Marks the question among all others that look like it.
  static constexpr const char* TestContext = "LeaveTable";

  // From here on, the table's menu can ask for it.
  void SubscribeToLeaveTable() { messageBus->Subscribe(*this, &TableLeaving::OnLeaveTableMessage); }
  // The result stands: he loses nothing any more, and goes without being asked.
  void OnMatchDecided();

  bool HasLeft() const { return hasLeft; }
  // While the screen darkens.
  base::Event<> Left;

 private:
  void OnLeaveTableMessage(const CoreGameMessages::LeaveTable& message);
  base::Task<> ForceResolveTicketAndSwitchToLobby();

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<shell::L10N> l10n;
  base::Inject<MatchModel> matchModel;
  base::Inject<interfaces::ITicketService> ticketService;
  base::Inject<TableExit> tableExit;
  base::Inject<CostOfLeaving> costOfLeaving;
  bool isDecided = false;
  bool hasLeft = false;
};

}  // namespace match
