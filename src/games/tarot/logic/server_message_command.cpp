#include "games/tarot/logic/server_message_command.h"

#include "match/gameplay/match_messages.h"

namespace tarot {

void TarotServerMessageCommand::StartTurn(const rules::IActivePlayerIndexProvider& turn) {
  // If the player's own turn is still running, the service repeats it after he has caught up.
  if (clientModel->IsRejoining() && clientModel->IsLocalPlayer(turn.ActivePlayerIndex)) return EndTurn();
  clientModel->ActivePlayerIndex = turn.ActivePlayerIndex;
  messageBus->Publish(match::CoreGameMessages::ActivePlayerChanged{
      {}, turn.ActivePlayerIndex, clientModel->IsLocalPlayerActive(), turn.TimeStampNow, turn.TimeStampTimeOut});
}

void TarotServerMessageCommand::EndTurn() {
  messageBus->Publish(match::CoreGameMessages::ActivePlayerChanged{});
}

}  // namespace tarot
