#pragma once

#include <deque>
#include <optional>

#include "base/container.h"
#include "base/task.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_ids.h"
#include "rules/skat/messages.h"

namespace skat {

// Tells the table which cards move where. A deal takes some time, and any other move completes it first. The player's
// own card flies before the service has heard of it.
class SkatCardMoves final : public base::Owner {
 public:
  using Location = SimSkatCardLocation;

  void Move(Location source, Location target, int cardId, bool moveInstant);
  void Deal(const DealActionMessageValue& deal, bool moveInstant);
  void FinishDeal();

  void PlayAhead(Location hand, int cardId);
  // Plays the card that the service reports. The player's own is there already, unless the service played another one.
  void Play(Location hand, int cardId, bool moveInstant);
  // Takes back the card that was played ahead if the step hasn't confirmed it.
  void ReturnRefusedCard();

  // For a new round, whose cards all lie in the deck.
  void Reset();

 private:
  struct DealtCard {
    int CardId = NoCard;
    Location Target = Location::Unknown;
  };
  struct PlayedCard {
    int CardId = NoCard;
    Location Hand = Location::Unknown;
    bool operator==(const PlayedCard&) const = default;
  };

  base::Routine DealInPackets();
  void DealCards(std::size_t count, bool moveInstant);

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<SkatAudioCatalog> skatAudioCatalog;

  std::deque<DealtCard> undealt;
  base::Routine dealing;
  // Not confirmed by the service yet.
  std::optional<PlayedCard> playedAhead;
};

}  // namespace skat
