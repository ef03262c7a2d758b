#include "rules/maumau/round.h"

#include <algorithm>

#include "rules/maumau/helper.h"

namespace maumau {

using rules::SimPlayer;

SimMauMauRoundData::SimMauMauRoundData(int roundIndex, bool isLastRound, int numberOfPlayers,
                                       const std::string& gameVariant, std::uint64_t seed,
                                       const MauMauFakeCardSetFactory& fakeCardSetFactory)
    : Points(static_cast<std::size_t>(numberOfPlayers)),
      RoundIndex(roundIndex),
      IsLastRound(isLastRound),
      NumberOfPlayers(numberOfPlayers),
      NumberOfCards(SimMauMauHelper::GetNumberOfCardsByGameVariant(gameVariant, fakeCardSetFactory)),
      GameVariant(gameVariant),
      DealingPlayerIndex(SimMauMauHelper::DealingPlayerIndex(numberOfPlayers, roundIndex)),
      scores(Points.size()),
      cardAmounts(Points.size()),
      LastCardAnnouncedList(Points.size()),
      random(seed),
      fakeSet(fakeCardSetFactory.SharedSet()) {
  CardLocations.fill(SimMauMauCardLocation::Unknown);
  if (fakeSet) {
    for (const rules::SimAction card : fakeSet->cardSet)
      CardLocations.at(static_cast<std::size_t>(card.Value)) = SimMauMauCardLocation::Draw;
    return;
  }
  for (int card = 0; card < NumCardsFullDeck; ++card)
    if (SimMauMauHelper::IsRuleSetCard(card, gameVariant))
      CardLocations[static_cast<std::size_t>(card)] = SimMauMauCardLocation::Draw;
}

void SimMauMauRoundData::CardsAtPlayer(int playerIndex, std::vector<int>& result) const {
  const auto hand = SimMauMauHelper::PlayerIndexToLocation(playerIndex);
  for (int card = 0; card < NumCardsFullDeck; ++card)
    if (CardLocations[static_cast<std::size_t>(card)] == hand) result.push_back(card);
}

int SimMauMauRoundData::NumberOfCardsAtLocation(SimMauMauCardLocation location) const {
  return static_cast<int>(std::count(CardLocations.begin(), CardLocations.end(), location));
}

int SimMauMauRoundData::NumberOfCardsAtPlayer(int playerIndex) const {
  return NumberOfCardsAtLocation(SimMauMauHelper::PlayerIndexToLocation(playerIndex));
}

// The last card opens the discard pile, even if a short fixed deal would still owe it to a hand.
SimMauMauCardLocation SimMauMauRoundData::DealLocation(int dealIndex) const {
  if (dealIndex < 0) return SimMauMauCardLocation::Unknown;
  if (dealIndex + 1 == NumberOfCards) return SimMauMauCardLocation::Discard;
  const int cardsPerPlayer =
      fakeSet ? fakeSet->maxDealCardsPlayerHand : SimMauMauHelper::DealingCardsPerPlayer(NumberOfPlayers, GameVariant);
  if (dealIndex >= NumberOfPlayers * cardsPerPlayer) return SimMauMauCardLocation::Draw;
  return SimMauMauHelper::PlayerIndexToLocation((dealIndex + DealingPlayerIndex + 1) % NumberOfPlayers);
}

int SimMauMauRoundData::GetRandomCardFromDeck() {
  return GetRandomCardsFromDeck(1).at(0);
}

std::vector<int> SimMauMauRoundData::GetRandomCardsFromDeck(int count) {
  std::vector<int> pile;
  pile.reserve(NumCardsFullDeck);
  for (int card = 0; card < NumCardsFullDeck; ++card)
    if (CardLocations[static_cast<std::size_t>(card)] == SimMauMauCardLocation::Draw) pile.push_back(card);

  std::vector<int> drawn;
  while (static_cast<int>(drawn.size()) < count && !pile.empty()) {
    random.Shuffle(pile);
    drawn.push_back(pile.front());
    pile.erase(pile.begin());
  }
  return drawn;
}

void SimMauMauRoundData::SetSimultaneousPlayerAll() {
  CurrentPlayer = SimPlayer::Simultaneous;
  SimultaneousPlayerIndices.clear();
  for (int playerIndex = 0; playerIndex < NumberOfPlayers; ++playerIndex)
    SimultaneousPlayerIndices.push_back(playerIndex);
}

SimPlayer SimMauMauRoundData::GetNextPlayer() const {
  const int step = IsReverseTurnDirection ? -1 : 1;
  return {(CurrentPlayer.Value + NumberOfPlayers + step) % NumberOfPlayers};
}

void SimMauMauRoundData::ReverseTurnDirection() {
  HasDirectionChanged = true;
  IsReverseTurnDirection = !IsReverseTurnDirection;
}

bool SimMauMauRoundData::HasPlayerAnnouncedLastCard(int playerIndex) const {
  return LastCardAnnouncedList.at(static_cast<std::size_t>(playerIndex));
}

void SimMauMauRoundData::SetAnnounceLastCard(int playerIndex, bool value) {
  LastCardAnnouncedList.at(static_cast<std::size_t>(playerIndex)) = value;
}

void SimMauMauRoundData::ResetAnnounceLastCards() {
  LastCardAnnouncedList.assign(LastCardAnnouncedList.size(), false);
}

void SimMauMauRoundData::CalculateRoundScoreValue() {
  std::vector<int> cards;
  for (std::size_t playerIndex = 0; playerIndex < scores.size(); ++playerIndex) {
    cards.clear();
    CardsAtPlayer(static_cast<int>(playerIndex), cards);
    scores[playerIndex] -= SimMauMauHelper::GetCardValueSum(cards, GameVariant);
    cardAmounts[playerIndex] = static_cast<int>(cards.size());
  }
  ScoreComplete = true;
}

}  // namespace maumau
