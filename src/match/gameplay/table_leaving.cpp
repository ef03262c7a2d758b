#include "match/gameplay/table_leaving.h"

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/popups.h"

namespace match {

void TableLeaving::OnLeaveTableMessage(const CoreGameMessages::LeaveTable& message) {
  if (message.IsSure || isDecided) return ForceResolveTicketAndSwitchToLobby().Forget();
  const char* header = message.IsLesson ? "LeaveTablePopup.HeaderInLesson" : "LeaveTablePopup.Header";
  const std::string warning = message.IsLesson ? l10n->GetText("LeaveTablePopup.CopyInLesson")
                                               : costOfLeaving->Describe("LeaveTablePopup.Copy", matchModel->Ticket);
  uiCatalog->ConfirmPopup.TestContext = TestContext;
  uiSystem->Open(uiCatalog->ConfirmPopup, interfaces::UiCanvasList::Popups,
                 shell::ConfirmPopupUiData{.HeaderText = l10n->GetText(header),
                                           .MessageText = warning,
                                           .ConfirmAction = [this] { ForceResolveTicketAndSwitchToLobby().Forget(); },
                                           .CloseOnBackButton = true,
                                           .IsDangerous = true});
}

void TableLeaving::OnMatchDecided() {
  isDecided = true;
  // If "Leave the table?" is open, it still warns that the game is on.
  uiSystem->Close(uiCatalog->ConfirmPopup, interfaces::UiCanvasList::Popups);
}

base::Task<> TableLeaving::ForceResolveTicketAndSwitchToLobby() {
  if (hasLeft) co_return;
  hasLeft = true;
  Left.Raise();
  matchModel->SendGamePlayerMessage({.MessageType = rules::CoreGamePlayerMessageType::IndicateLeft});
  // What the service says from here on no longer concerns this player.
  co_await matchModel->CloseConnection();
  try {
    co_await ticketService->ResolveTicket(matchModel->Ticket.Id, true, shared::FinishedFromValue::LeaveTable);
  } catch (const std::exception& error) {
    base::LogError("The ticket is left to the next sign-in: {}", error.what());
  }
  co_await tableExit->SwitchToLobby("LeaveTable");
}

}  // namespace match
