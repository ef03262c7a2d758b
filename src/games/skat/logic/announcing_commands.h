#pragma once

#include "games/skat/logic/server_message_command.h"

namespace skat {

// From the first bid to the first card: who plays what, and what happens to the skat.
class SkatAnnouncingCommands final : public SkatServerMessageCommand {
 public:
  void Execute(const RamschStartStartedMessageValue& start, bool isInstant);
  void Execute(const BiddingStartedMessageValue& start, bool isInstant);
  void Execute(const BiddingActionMessageValue& bid, bool isInstant);
  void Execute(const AnnouncingGrandHandActionMessageValue& decision, bool isInstant);
  void Execute(const AnnouncingHandGameStartedMessageValue& start, bool isInstant);
  void Execute(const AnnouncingHandGameActionMessageValue& decision, bool isInstant);
  void Execute(const AnnouncingDiscardSkatActionMessageValue& discard, bool isInstant);
  void Execute(const AnnouncingGameTypeActionMessageValue& game, bool isInstant);
  void Execute(const AnnouncingMultiplierActionMessageValue& multiplier, bool isInstant);
  void Execute(const AnnouncingContraStartedMessage& start, bool isInstant);
  void Execute(const AnnouncingContraActionMessageValue& answer, bool isInstant);
  void Execute(const AnnouncingReStartedMessageValue& start, bool isInstant);
  void Execute(const AnnouncingReActionMessageValue& answer, bool isInstant);
  void Execute(const RevealSoloPlayerCardsMessageValue& solo, bool isInstant);

 private:
  void MoveSkat(Location target, bool isInstant);
  // Preview cards lie in the push-skat area on this table only: for the service they are still in the hand.
  void ReturnPreviewCards(Location hand, bool isInstant);
  bool TakePreviewCard(int card);
};

}  // namespace skat
