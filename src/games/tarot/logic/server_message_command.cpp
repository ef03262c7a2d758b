#include "games/tarot/logic/server_message_command.h"

#include "match/gameplay/match_messages.h"

namespace tarot {

void TarotServerMessageCommand::StartTurn(const rules::IActivePlayerIndexProvider& turn) {
  // Of a turn of his that still runs, the service reminds whoever comes back.
  if (clientModel->IsRejoining() && clientModel->IsLocalPlayer(turn.ActivePlayerIndex)) return EndTurn();
  clientModel->ActivePlayerIndex = turn.ActivePlayerIndex;
  messageBus->Publish(match::CoreGameMessages::ActivePlayerChanged{
      {}, turn.ActivePlayerIndex, clientModel->IsLocalPlayerActive(), turn.TimeStampNow, turn.TimeStampTimeOut});
}

void TarotServerMessageCommand::EndTurn() {
  messageBus->Publish(match::CoreGameMessages::ActivePlayerChanged{});
}

}  // namespace tarot
