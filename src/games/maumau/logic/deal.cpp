#include "games/maumau/logic/deal.h"

#include <algorithm>

#include "rules/maumau/helper.h"

namespace maumau {
namespace {

using Location = SimMauMauCardLocation;
using Messages = MauMauCoreGameMessages;

constexpr double PauseAfterCard = 0.1;
constexpr double PauseAfterCircle = 0.4;
// Until a card has reached its hand.
constexpr double FlightTime = 0.3;

double DelayOf(const MauMauClientDataModel& data) {
  const MauMauCoreGameRoundInfo& round = data.CurrentRound();
  const int hands =
      data.NumberOfPlayers * SimMauMauHelper::DealingCardsPerPlayer(data.NumberOfPlayers, round.GameVariant);
  double delay = 0;
  for (int card = 0; card < std::min(round.NumberOfCardsDealt, hands); ++card) {
    delay += card > 0 && card % data.NumberOfPlayers == 0 ? PauseAfterCircle : PauseAfterCard;
  }
  return delay;
}

}  // namespace

void MauMauDeal::Reset() {
  amountCardsDealt.assign(static_cast<std::size_t>(model->Data->NumberOfPlayers), 0);
  amountCardsDealtPenaltySum = 0;
  PublishHands();
}

void MauMauDeal::DealCard(int cardId, bool moveInstant) {
  const MauMauCoreGameRoundInfo& round = model->Data->CurrentRound();
  const Location target = round.LastDealLocation;
  messageBus->Publish(Messages::NumberOfCardsOnDrawPileChanged{{}, round.NumberOfCardsOnDrawPile});
  if (target == Location::Draw) return;
  const double delay = DelayOf(*model->Data);
  if (moveInstant) {
    cardMoves->Move(Location::Draw, target, cardId, true);
    if (target != Location::Discard) AddToHand(static_cast<std::size_t>(target), cardId);
  } else if (target == Location::Discard) {
    cardMoves->Later(delay + PauseAfterCircle, [this, cardId](bool isLate) {
      if (isLate) return cardMoves->Move(Location::Draw, Location::Discard, cardId, true);
      messageBus->Publish(Messages::DealPlaceDiscardCard{{}, cardId});
    });
  } else {
    DealToSeat(static_cast<std::size_t>(target), cardId, delay);
  }
}

void MauMauDeal::DealToSeat(std::size_t seat, int cardId, double delay) {
  cardMoves->Later(delay, [this, seat, cardId](bool isLate) {
    cardMoves->Move(Location::Draw, static_cast<Location>(seat), cardId, isLate, false);
    // One sound for each time round the table.
    if (seat == 0 && !isLate) audioService->PlaySfx(audioCatalog->CardToDiscardLocation);
  });
  cardMoves->Later(delay + FlightTime, [this, seat, cardId](bool) { AddToHand(seat, cardId); });
}

void MauMauDeal::AddToHand(std::size_t seat, int cardId) {
  ++amountCardsDealt.at(seat);
  amountCardsDealtPenaltySum += SimMauMauHelper::GetCardValue(cardId, model->Data->CurrentRound().GameVariant);
  PublishHands();
}

void MauMauDeal::PublishHands() const {
  messageBus->Publish(Messages::NumberOfCardsOnPlayerHandChanged{{}, amountCardsDealt, amountCardsDealtPenaltySum});
}

}  // namespace maumau
