#pragma once

#include <vector>

#include "games/maumau/logic/card_moves.h"
#include "games/maumau/maumau_ids.h"

namespace maumau {

// Deals the cards of a round one by one, with a pause each time round the table. The counts at the seats follow.
class MauMauDeal final {
 public:
  // Sets the counts of all hands to zero.
  void Reset();
  // The latest card of the round.
  void DealCard(int cardId, bool moveInstant);

 private:
  void DealToSeat(std::size_t seat, int cardId, double delay);
  void AddToHand(std::size_t seat, int cardId);
  void PublishHands() const;

  std::vector<int> amountCardsDealt;
  int amountCardsDealtPenaltySum = 0;
  base::Inject<MauMauCoreGameModel> model;
  base::Inject<MauMauCardMoves> cardMoves;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<MauMauAudioCatalog> audioCatalog;
};

}  // namespace maumau
