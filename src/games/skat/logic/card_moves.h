#pragma once

#include <deque>

#include "base/container.h"
#include "base/task.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_ids.h"
#include "rules/skat/messages.h"

namespace skat {

// Tells the table which cards move where. Dealing takes its time: who moves a card meanwhile finds all dealt.
class SkatCardMoves final : public base::Owner {
 public:
  using Location = SimSkatCardLocation;

  void Move(Location source, Location target, int cardId, bool moveInstant);
  void Deal(const DealActionMessageValue& deal, bool moveInstant);
  // For a new round, whose cards all lie in the deck.
  void DropDeal();

 private:
  struct DealtCard {
    int CardId = NoCard;
    Location Target = Location::Unknown;
  };

  base::Routine DealInPackets();
  void DealCards(std::size_t count, bool moveInstant);

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<SkatAudioCatalog> skatAudioCatalog;

  std::deque<DealtCard> undealt;
  base::Routine dealing;
};

}  // namespace skat
