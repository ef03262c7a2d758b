#include "games/maumau/table/maumau_card_location_container.h"

#include "base/record.h"
#include "match/gameplay/match_messages.h"
#include "rules/maumau/round.h"

namespace maumau {

using match::CardLocation;
using match::CardView;
using Messages = MauMauCoreGameMessages;

std::vector<std::size_t> GetOpponentPlaces(int numberOfPlayers) {
  if (numberOfPlayers == 2) return {1};
  return numberOfPlayers == 3 ? std::vector<std::size_t>{0, 2} : std::vector<std::size_t>{0, 1, 2};
}

void MauMauCardLocationContainer::Init() {
  messageBus->Subscribe<Messages::RoundStarted>(*this,
                                                [this](const auto& message) { ResetTable(*message.ClientDataModel); });
  messageBus->Subscribe<Messages::VisualizationMoveCard>(*this, [this](const auto& move) {
    MoveCard(static_cast<int>(move.Source), static_cast<int>(move.Target), move.CardId, move.MoveInstant,
             move.PlaySound);
  });
  messageBus->Subscribe<Messages::VisualizationMoveAllCards>(*this, [this](const auto& move) {
    MoveAllCards(static_cast<int>(move.Source), static_cast<int>(move.Target), move.MoveInstant, move.PlaySound);
  });
  messageBus->Subscribe<Messages::LastCardAnnouncementsUpdate>(*this, [this](const auto& message) {
    const auto seat = static_cast<std::size_t>(LocalHand->Owner);
    if (seat < message.LastCardAnnouncedList.size()) LocalHand->SetLastCard(message.LastCardAnnouncedList[seat]);
  });
  messageBus->Subscribe<match::MatchmakingMessages::MatchOver>(*this, [this](const auto&) { Reset(); });
  messageBus->Subscribe<interfaces::DeckSpriteMessages::Loaded>(*this, [this](const auto&) { RefreshDeckAsset(); });
}

void MauMauCardLocationContainer::Reset() {
  RemoveAllCards();
  LocalHand->Owner = rules::SimPlayer::Invalid.Value;
  LocalHand->SetIsMyTurn(false);
}

std::optional<int> MauMauCardLocationContainer::NumberOf(const std::string& locationName) const {
  const auto location = base::ValueOf<Location>(locationName);
  return location ? std::optional{static_cast<int>(*location)} : std::nullopt;
}

std::string MauMauCardLocationContainer::NameOf(int location) const {
  return "SimMauMauCardLocation " + base::NameOf(static_cast<Location>(location));
}

void MauMauCardLocationContainer::ResetTable(const MauMauClientDataModel& model) {
  RemoveAllCards();
  SeatPlayers(model);
  FillDrawPile();
}

void MauMauCardLocationContainer::SeatPlayers(const MauMauClientDataModel& model) {
  int seat = model.LocalPlayerIndex;
  const auto take = [&](CardLocation& hand) {
    hand.Owner = hand.Location = seat;
    seat = (seat + 1) % model.NumberOfPlayers;
  };
  take(*LocalHand);
  for (CardLocation* hand : OpponentHand) hand->Owner = hand->Location = rules::SimPlayer::Invalid.Value;
  for (const std::size_t place : GetOpponentPlaces(model.NumberOfPlayers)) take(OpponentHand[place]);
}

// Always a whole deck: the service decides which cards are left out.
void MauMauCardLocationContainer::FillDrawPile() {
  CardLocation& pile = GetCardLocation(static_cast<int>(Location::Draw));
  for (int card = 0; card < NumCardsFullDeck; ++card) AddToTargetLocation(-1, SpawnCard(), pile, true, false);
}

}  // namespace maumau
