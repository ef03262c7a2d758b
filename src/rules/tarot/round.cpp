#include "rules/tarot/round.h"

#include <algorithm>
#include <cmath>

namespace tarot {

using namespace TarotSharedCoreGameUtils;
using Settings = TarotCoreGameSettings;

namespace {

bool IsOne(const TarotCardVo& card) {
  return IsTrump(card.Suit) && card.Rank == TarotRank::One;
}

bool IsExcuse(const TarotCardVo& card) {
  return card.Rank == TarotRank::Excuse;
}

bool IsCounted(const TarotCardVo& card) {
  return IsOudler(card.Rank, card.Suit);
}

}  // namespace

TarotRound::TarotRound(int numberOfPlayers, int dealtFirst)
    : handSize(GetNumberOfDealCards(numberOfPlayers)),
      dogSize(GetNumberOfDogCards(numberOfPlayers)),
      firstSeat(dealtFirst),
      hands(static_cast<std::size_t>(numberOfPlayers)),
      activeSeat(dealtFirst),
      leader(dealtFirst),
      lackedSuits(hands.size()) {
  for (TarotCards& hand : hands) hand.reserve(static_cast<std::size_t>(handSize + dogSize));
}

// ---- The deal ----

void TarotRound::DealCard(const TarotCardVo& card) {
  for (TarotCards& hand : hands)
    if (static_cast<int>(hand.size()) < handSize) return hand.push_back(card);
  dog.push_back(card);
}

bool TarotRound::IsUnfair() const {
  return std::any_of(hands.begin(), hands.end(), [](const TarotCards& hand) {
    const auto trumps = std::count_if(hand.begin(), hand.end(), [](const auto& card) { return IsTrump(card.Suit); });
    return trumps == 1 && std::any_of(hand.begin(), hand.end(), IsOne) &&
           std::none_of(hand.begin(), hand.end(), IsExcuse);
  });
}

// ---- Bids ----

std::vector<TarotContractType> TarotRound::SelectableContracts() const {
  std::vector<TarotContractType> contracts{TarotContractType::Pass};
  for (const auto& [type, multiplier] : Settings::ContractMultiplier())
    if (type > contract.ContractType) contracts.push_back(type);
  return contracts;
}

void TarotRound::Bid(TarotContractType type) {
  latestBid = type;
  ++contract.NumberOfBids;
  if (type != TarotContractType::Pass) {
    contract.PlayerIndex = activeSeat;
    contract.ContractType = type;
  }
  activeSeat = (activeSeat + 1) % SeatCount();
  if (IsBiddingOver()) FormTeams();
}

bool TarotRound::IsBiddingOver() const {
  return contract.NumberOfBids == SeatCount() || contract.ContractType == TarotContractType::GuardAgainst;
}

void TarotRound::FormTeams() {
  activeSeat = contract.PlayerIndex < 0 ? firstSeat : contract.PlayerIndex;
  if (contract.PlayerIndex < 0) return;
  team.AttackerPlayerIndices.clear();
  team.DefenderPlayerIndices.clear();
  for (int seat = 0; seat < SeatCount(); ++seat)
    (IsAttacker(seat) ? team.AttackerPlayerIndices : team.DefenderPlayerIndices).push_back(seat);
  team.IsTeamFormed = true;
}

// ---- The taker's turns ----

TarotRank TarotRound::CallableRank() const {
  const TarotCards& hand = Hand(contract.PlayerIndex);
  for (const TarotRank rank : {TarotRank::King, TarotRank::Queen}) {
    const auto held = std::count_if(hand.begin(), hand.end(), [rank](const auto& card) { return card.Rank == rank; });
    if (held < static_cast<int>(Settings::PipSuits.size())) return rank;
  }
  return TarotRank::Knight;
}

void TarotRound::CallKing(TarotSuit suit) {
  const TarotRank rank = CallableRank();
  team.CallerPlayerIndex = contract.PlayerIndex;
  for (int seat = 0; seat < SeatCount(); ++seat) {
    for (const TarotCardVo& card : Hand(seat)) {
      if (card.Suit != suit || card.Rank != rank) continue;
      team.CalledCard = card;
      if (seat != contract.PlayerIndex) team.PartnerPlayerIndex = seat;
    }
  }
  for (const TarotCardVo& card : dog)
    if (card.Suit == suit && card.Rank == rank) team.CalledCard = card;
  FormTeams();
}

bool TarotRound::HasDogTurn() const {
  return contract.ContractType == TarotContractType::Small || contract.ContractType == TarotContractType::Guard;
}

void TarotRound::TakeDog() {
  TarotCards& hand = hands[static_cast<std::size_t>(contract.PlayerIndex)];
  hand.insert(hand.end(), dog.begin(), dog.end());
  shownDog = std::exchange(dog, {});
}

TarotCards TarotRound::DiscardableCards() const {
  const TarotCards& hand = Hand(contract.PlayerIndex);
  TarotCards cards;
  std::copy_if(hand.begin(), hand.end(), std::back_inserter(cards), IsValidDogCard);
  if (!cards.empty()) return cards;
  // A taker who has nothing else lays trumps aside.
  std::copy_if(hand.begin(), hand.end(), std::back_inserter(cards),
               [](const TarotCardVo& card) { return IsTrump(card.Suit) && !IsCounted(card); });
  return cards;
}

void TarotRound::LayAside(const TarotCardVo& card) {
  std::erase(hands[static_cast<std::size_t>(contract.PlayerIndex)], card);
  dog.push_back(card);
}

// ---- The tricks ----

void TarotRound::StartTricks() {
  activeSeat = leader = firstSeat;
  Count(dog, contract.ContractType != TarotContractType::GuardAgainst);
}

void TarotRound::Count(const TarotCards& cards, bool isForAttackers) {
  if (!isForAttackers) return;
  attackerPoints += GetCardsScoreSum(cards);
  attackerOudlers += static_cast<int>(std::count_if(cards.begin(), cards.end(), IsCounted));
}

TarotCards TarotRound::PlayableCards() const {
  const TarotCards& hand = Hand(activeSeat);
  TarotCards cards;
  cards.reserve(hand.size());
  for (const TarotCardVo& card : hand)
    if (IsTrickFull() || IsValidTrickCard(card, hand, trick.Cards)) cards.push_back(card);
  return cards;
}

void TarotRound::Play(const TarotCardVo& card) {
  if (IsTrickFull()) trick.Reset();
  if (const TarotCardVo* led = GetLeadingCard(trick.Cards); led && !IsExcuse(card) && card.Suit != led->Suit) {
    auto& lacked = lackedSuits[static_cast<std::size_t>(activeSeat)];
    lacked[static_cast<std::size_t>(led->Suit)] = true;
    if (!IsTrump(card.Suit)) lacked[static_cast<std::size_t>(TarotSuit::Trump)] = true;
  }
  if (IsCardWinningTrick(card, trick.Cards)) trick.WinnerPlayerIndex = activeSeat;
  trick.Cards.push_back(card);
  std::erase(hands[static_cast<std::size_t>(activeSeat)], card);
  isPartnerKnown = isPartnerKnown || card == team.CalledCard;
  activeSeat = (activeSeat + 1) % SeatCount();
}

void TarotRound::EndTrick() {
  ++trickCount;
  const bool isLast = IsOver();
  const bool isWonByAttackers = IsAttacker(trick.WinnerPlayerIndex);
  trick.TrickScore = GetCardsScoreSum(trick.Cards);
  Count(trick.Cards, isWonByAttackers);
  if (isWonByAttackers) ++attackerTricks;

  const auto excuse = std::find_if(trick.Cards.begin(), trick.Cards.end(), IsExcuse);
  if (excuse != trick.Cards.end() && !isLast) {
    // The Excuse stays with its player, who gives the winner half a point for it. He does so even within his own side,
    // or the points would reveal the teams.
    const float worth = Settings::OudlerScore - Settings::PipScore;
    trick.TrickScore -= worth;
    const bool isOfAttackers = IsAttacker(SeatOfTrickCard(static_cast<int>(excuse - trick.Cards.begin())));
    if (isOfAttackers != isWonByAttackers) {
      attackerPoints += isOfAttackers ? worth : -worth;
      attackerOudlers += isOfAttackers ? 1 : -1;
    }
  }
  if (isLast && std::any_of(trick.Cards.begin(), trick.Cards.end(), IsOne)) petitAuBout = isWonByAttackers ? 1 : -1;
  activeSeat = leader = trick.WinnerPlayerIndex;
}

TarotRoundResultData TarotRound::Result() const {
  TarotRoundResultData result;
  result.AttackerPlayerIndices = team.AttackerPlayerIndices;
  result.DefenderPlayerIndices = team.DefenderPlayerIndices;
  if (contract.PlayerIndex < 0) return result;
  result.PointsInAttackerTricks = attackerPoints;
  result.PointsNeededToWin = Settings::PointsToWin[static_cast<std::size_t>(attackerOudlers)];
  const float difference = attackerPoints - static_cast<float>(result.PointsNeededToWin);
  result.IsAttackerWinner = difference >= 0;
  result.ContractMultiplier = Settings::ContractMultiplier().at(contract.ContractType);
  result.PetitAuBoutBonus = petitAuBout * Settings::PetitAuBoutBonus;
  if (attackerTricks == trickCount) result.SlamBonus = Settings::UnannouncedSlamBonus;
  if (attackerTricks == 0) result.SlamBonus = -Settings::UnannouncedSlamBonus;
  const int points = Settings::BaseBonus + static_cast<int>(std::ceil(std::abs(difference)));
  result.RoundScore =
      ((result.IsAttackerWinner ? points : -points) + result.PetitAuBoutBonus) * result.ContractMultiplier +
      result.SlamBonus;
  return result;
}

}  // namespace tarot
