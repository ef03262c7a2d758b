#pragma once

#include "games/skat/logic/server_message_command.h"

namespace skat {

// The card play, and the ways to end a round early. What the defenders agree on among themselves is hidden from the
// solo player.
class SkatPlayCommands final : public SkatServerMessageCommand {
 public:
  void Execute(const PlayStartedMessageValue& start, bool isInstant);
  void Execute(const PlayCardActionMessageValue& play, bool isInstant);
  void Execute(const PlayGiftRestActionMessageValue& gift, bool isInstant);
  void Execute(const PlayRequestGiftRestActionMessageValue& request, bool isInstant);
  void Execute(const PlayTeamGiftRestActionMessageValue& answer, bool isInstant);
  void Execute(const PlaySoloGiftRestActionMessageValue& answer, bool isInstant);
  void Execute(const PlayRequestRestIsMineActionMessageValue& request, bool isInstant);
  void Execute(const PlaySoloRestIsMineActionMessageValue& answer, bool isInstant);
  void Execute(const PlayRequestPlayOpenActionMessageValue& request, bool isInstant);
  void Execute(const PlayTeamPlayOpenActionMessageValue& answer, bool isInstant);
  void Execute(const PlayEarlyExitActionMessageValue& end, bool isInstant);

 private:
  void TellGiftRest(int playerIndex, SimSkatPlayAction action, Listener to, bool isInstant);
  void TellRestIsMine(int playerIndex, SimSkatPlayAction action, Listener to, bool isInstant);
  void TellPlayOpen(int playerIndex, SimSkatPlayAction action, Listener to, bool isInstant);
  // Whom this player addresses, unless he answers the soloist.
  Listener ListenerOf(int playerIndex) const;
  // Leaves everybody time to read the refusal.
  void CloseBubblesAfterRefusal();
};

}  // namespace skat
