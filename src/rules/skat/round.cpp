#include "rules/skat/round.h"

#include <algorithm>
#include <fmt/format.h>
#include <numeric>

#include "base/collections.h"
#include "base/error.h"
#include "rules/skat/bidding.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

using rules::SimPlayer;

int PointsOf(const std::vector<int>& cards) {
  return std::accumulate(cards.begin(), cards.end(), 0,
                         [](int sum, int card) { return sum + SimSkatHelper::CardValue(card); });
}

}  // namespace

void SimSkatTrick::PlayCard(int card, int playerIndex) {
  int& played = playerToCards.at(static_cast<std::size_t>(playerIndex));
  if (played != NoCard) throw base::Error(fmt::format("Player {} has played to this trick", playerIndex));
  played = card;
  cards.push_back(card);
}

int SimSkatTrick::Points() const {
  return PointsOf(cards);
}

int SimSkatTrick::WinningPlayer(SimSkatAnnounceGameTypeAction game) const {
  if (cards.empty()) return -1;
  const auto strength = [&](int card) { return SimSkatHelper::CardOrder(card, FirstCard(), game); };
  const auto best = std::max_element(cards.begin(), cards.end(),
                                     [&](int left, int right) { return strength(left) < strength(right); });
  return PlayerAtPosition(static_cast<int>(best - cards.begin()));
}

SimSkatRound::SimSkatRound(int currentRound, bool isLast, bool contraReEnabled, bool isRamschEnabled)
    : CurrentRound(currentRound), IsLast(isLast), ContraReEnabled(contraReEnabled), ramschEnabled(isRamschEnabled) {
  CardLocations.fill(SimSkatCardLocation::Deck);
  AnnouncedHandGame.fill(SimSkatAnnounceHandGameAction::Unknown);
  ContraReValues.fill(SimSkatAnnounceContraReAction::Unknown);
}

SimSkatRound::~SimSkatRound() = default;

void SimSkatRound::SetPlayerAt(SimSkatCardLocation seat) {
  CurrentPlayer = {SimSkatHelper::PlayerFromLocation(seat, CurrentRound)};
}

void SimSkatRound::SetOtherTeamPlayer() {
  CurrentPlayer = {SimSkatHelper::OtherTeamPlayerIndex(CurrentPlayer.Value, SoloPlayer.Value)};
}

void SimSkatRound::SetSimultaneousPlayerAll() {
  CurrentPlayer = SimPlayer::Simultaneous;
  SimultaneousPlayerIndices = {0, 1, 2};
}

void SimSkatRound::SetSimultaneousPlayerTeamPlayers() {
  SetSimultaneousPlayerAll();
  std::erase(SimultaneousPlayerIndices, SoloPlayer.Value);
}

void SimSkatRound::SetBiddingLocations(SimSkatCardLocation biddingLocation, SimSkatCardLocation listeningLocation) {
  LastBiddingLocation = BiddingLocation;
  LastListeningLocation = ListeningLocation;
  BiddingLocation = biddingLocation;
  ListeningLocation = listeningLocation;
}

bool SimSkatRound::IsForehand(SimPlayer player) const {
  return player.Value == SimSkatHelper::PlayerFromLocation(SimSkatCardLocation::Forehand, CurrentRound);
}

bool SimSkatRound::IsSimultaneousPlayer(SimPlayer player) const {
  return base::Contains(SimultaneousPlayerIndices, player.Value);
}

std::vector<int> SimSkatRound::CardsAt(SimSkatCardLocation location) const {
  std::vector<int> cards;
  cards.reserve(12);
  for (int card = 0; card < NumCards; ++card) {
    if (CardLocations[static_cast<std::size_t>(card)] == location) cards.push_back(card);
  }
  return cards;
}

std::vector<int> SimSkatRound::CardsOf(SimPlayer player) const {
  return CardsAt(SimSkatHelper::PlayerIndexToLocation(player.Value, CurrentRound));
}

void SimSkatRound::CardsAtPlayer(int playerIndex, std::vector<int>& result) const {
  const auto cards = CardsOf({playerIndex});
  result.insert(result.end(), cards.begin(), cards.end());
}

bool SimSkatRound::IsCardAtCurrentPlayer(int card) const {
  return CardLocations.at(static_cast<std::size_t>(card)) ==
         SimSkatHelper::PlayerIndexToLocation(CurrentPlayer.Value, CurrentRound);
}

int SimSkatRound::PointsInSkat() const {
  return PointsOf(CurrentCardsInSkat());
}

int SimSkatRound::PointsSolo() const {
  if (SoloPlayer == SimPlayer::Invalid) return 0;
  return At(Points, SoloPlayer) + (PointsIncludeSkat ? 0 : PointsInSkat());
}

int SimSkatRound::PointsSoloForOthers() const {
  return SoloPlayer == SimPlayer::Invalid ? 0 : At(Points, SoloPlayer);
}

void SimSkatRound::InitialSkatCards(int& card1, int& card2) const {
  card1 = InitialSkatCard1;
  card2 = InitialSkatCard2;
}
void SimSkatRound::DiscardedSkatCards(int& card1, int& card2) const {
  card1 = DiscardedSkatCard1;
  card2 = DiscardedSkatCard2;
}
void SimSkatRound::CardsInSkatBefore(int& card1, int& card2) const {
  const bool withdrawn = WithdrawnSkatCards.size() == NumCardsInSkat;
  card1 = withdrawn ? WithdrawnSkatCards[0] : NoCard;
  card2 = withdrawn ? WithdrawnSkatCards[1] : NoCard;
}

void SimSkatRound::WithdrawSkat() {
  WithdrawnSkatCards = CurrentCardsInSkat();
  const SimSkatCardLocation hand = SimSkatHelper::PlayerIndexToLocation(CurrentPlayer.Value, CurrentRound);
  for (const int card : WithdrawnSkatCards) CardLocations[static_cast<std::size_t>(card)] = hand;
}

int SimSkatRound::Score() const {
  return SoloPlayer == SimPlayer::Invalid ? 0 : At(scores, SoloPlayer);
}

void SimSkatRound::CountTops() {
  NumTopsAnnounced = SimSkatHelper::CalculateTops(SoloPlayerTopsCards, AnnouncedGameType, HasJackOfClubs);
}

int SimSkatRound::CurrentTrickIndex() const {
  return std::min(NumTricks - 1, NumCardsPlayed / NumCardsInTrick);
}
int SimSkatRound::CurrentTrickIndexBefore() const {
  return std::min(NumTricks - 1, (NumCardsPlayed - 1) / NumCardsInTrick);
}
const SimSkatTrick& SimSkatRound::PreviousTrick() const {
  return Tricks[static_cast<std::size_t>(std::max(0, NumCardsPlayed / NumCardsInTrick - 1))];
}

std::vector<int> SimSkatRound::CardsInIncompleteTricks() const {
  const SimSkatTrick& trick = CurrentTrick();
  return trick.CardsPlayed() < NumCardsInTrick ? trick.GetCards() : std::vector<int>{};
}

// Created on first use, since a state holds all rounds of its match from the start.
SkatBidding& SimSkatRound::Bidding() {
  if (!bidding) bidding = std::make_unique<SkatBidding>(*this);
  return *bidding;
}

bool SimSkatRound::IsHighestPossibleBid() const {
  return SimSkatHelper::BiddingValue(BiddingStep) == 264;
}

void SimSkatRound::SaveBiddingValue() {
  At(BiddingValues, CurrentPlayer) = SimSkatHelper::BiddingValue(BiddingStep);
}

void SimSkatRound::IncrementBiddingStepAndSave() {
  ++BiddingStep;
  SaveBiddingValue();
}

void SimSkatRound::EndBiddingWonBy(SimSkatCardLocation seat) {
  SetPlayerAt(seat);
  SoloPlayer = CurrentPlayer;
  BiddingPhaseChange = SimSkatPhase::AnnouncingHandGame;
}

void SimSkatRound::EndBiddingAllPlayersPassed() {
  AllPassedBiddingPhase = true;
  if (ramschEnabled) {
    Ramsch = true;
    AnnouncedGameType = SimSkatAnnounceGameTypeAction::Ramsch;
    BiddingPhaseChange = SimSkatPhase::RamschStart;
    SetSimultaneousPlayerAll();
    return;
  }
  ScoreEarlyBiddingPass();
  BiddingPhaseChange = SimSkatPhase::PlayEarlyExit;
  CurrentPlayer = SimPlayer::Transition;
  SoloPlayer = SimPlayer::Invalid;
}

int SimSkatRound::PointsInHands() const {
  int points = 0;
  for (int player = 0; player < NumPlayers; ++player) points += PointsOf(CardsOf({player}));
  return points;
}

int SimSkatRound::PointsStillInPlay() const {
  return PointsInHands() + PointsOf(CardsInIncompleteTricks());
}

}  // namespace skat
