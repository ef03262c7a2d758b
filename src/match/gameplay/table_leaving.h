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

// Lets the player leave his match. After he has confirmed, further steps are ignored, and he gets to the lobby whatever
// fails.
class TableLeaving final : public base::Owner {
 public:
  // Distinguishes this question from others in the same popup.
  static constexpr const char* TestContext = "LeaveTable";

  // From here on, the player can leave through the table's menu.
  void SubscribeToLeaveTable() { messageBus->Subscribe(*this, &TableLeaving::OnLeaveTableMessage); }
  // The result is final: he has nothing more to lose, and leaves without being asked.
  void OnMatchDecided();

  bool HasLeft() const { return hasLeft; }
  // Raised as soon as he leaves, before the screen darkens.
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
