#pragma once

#include "foundation/message_bus.h"
#include "games/tarot/model/tarot_client_model.h"
#include "games/tarot/model/tarot_core_game_messages.h"
#include "rules/messages.h"

namespace tarot {

// What the handlers of the service's messages have in common. Each message has an `Execute` of its own, which changes
// the model, then tells the table and the screen.
class TarotServerMessageCommand {
 protected:
  using Messages = TarotCoreGameBusMessages;

  // The turn moves to the player of this message.
  void StartTurn(const rules::IActivePlayerIndexProvider& turn);
  // From here on it is nobody's turn.
  void EndTurn();

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<TarotClientModel> clientModel;
};

}  // namespace tarot
