#pragma once

#include "games/romme/logic/server_message_command.h"

namespace romme {

// What players do in their turns. This player's own moves are on the table already, unless the service has made them
// for him or he has just come back.
class RommeMoveCommands final : public RommeServerMessageCommand {
 public:
  void Execute(const CardDrawnMessageValue& draw);
  void Execute(const CardDiscardedMessageValue& discard);
  void Execute(const MeldCreatedMessageValue& meld);
  void Execute(const MeldExtendedMessageValue& extension);
  void Execute(const BoardRevokedMessageValue& revocation);
  void Execute(const InvalidRequestMessageValue& refusal);

 private:
  void TakeDrawnCard(const CardDrawnMessageValue& draw);
  void MoveToHand(const DrawCardAction& action);
  // The common part of all changes to melds. `show` makes the change visible on the table.
  template <class Message>
  void ExecuteMeldChange(const Message& message, const interfaces::AudioClipDefinition& sound,
                         const std::function<void()>& show);
  void RefreshLastCardHighlight();
};

}  // namespace romme
