#include "games/tarot/model/watched_round.h"

#include <algorithm>

#include "rules/tarot/card_rules.h"

namespace tarot {

using TarotSharedCoreGameUtils::GetCardScoreValue;
using TarotSharedCoreGameUtils::GetCardsScoreSum;

namespace {

// Calls carry no id: it would tell who holds the card.
bool IsSameFace(const TarotCardVo& left, const TarotCardVo& right) {
  return left.Suit == right.Suit && left.Rank == right.Rank;
}

}  // namespace

void WatchedRound::SetContract(int taker, TarotContractType type) {
  contractor = taker;
  contract = type;
}

void WatchedRound::CallCard(const TarotCardVo& card) {
  calledCard = card;
  const bool isOwn = std::any_of(hand.begin(), hand.end(), [&](const auto& own) { return IsSameFace(own, card); });
  if (isOwn && ownSeat != contractor) partner = ownSeat;
}

void WatchedRound::LayAside(const TarotCards& cards) {
  Won& aside = won[contractor];
  aside.Cards.insert(aside.Cards.end(), cards.begin(), cards.end());
  aside.Points += GetCardsScoreSum(cards);
}

void WatchedRound::CloseDog() {
  const int owner = contract == TarotContractType::GuardAgainst ? Defenders : contractor;
  TarotCards& cards = won[owner].Cards;
  cards.insert(cards.end(), dog.begin(), dog.end());
  dog.clear();
}

void WatchedRound::Play(int seat, const TarotCardVo& card) {
  trick.emplace_back(seat, card);
  if (calledCard && IsSameFace(*calledCard, card) && seat != contractor) partner = seat;
}

void WatchedRound::EndTrick(int winner, float score) {
  float rest = -score;
  for (const auto& [seat, card] : trick) rest += GetCardScoreValue(card);
  won[winner].Points += score;
  for (const auto& [seat, card] : trick) {
    // The points that the winner doesn't get are those of an Excuse: it stays with the player who played it.
    const bool isKept = rest > 0 && card.Rank == TarotRank::Excuse;
    Won& owner = won[isKept ? seat : winner];
    owner.Cards.push_back(card);
    if (isKept) owner.Points += rest;
  }
  trick.clear();
  hasTricks = true;
}

std::vector<int> WatchedRound::Attackers() const {
  std::vector<int> attackers;
  for (const int seat : {contractor, partner})
    if (seat >= 0) attackers.push_back(seat);
  return attackers;
}

TarotCards WatchedRound::CardsOf(bool areAttackers) const {
  TarotCards cards;
  for (const auto& [seat, part] : won)
    if (IsAttacker(seat) == areAttackers) cards.insert(cards.end(), part.Cards.begin(), part.Cards.end());
  return cards;
}

float WatchedRound::PointsOfAttackers() const {
  float points = 0;
  for (const auto& [seat, part] : won)
    if (IsAttacker(seat)) points += part.Points;
  return points;
}

bool WatchedRound::HaveAttackersHiddenCards() const {
  const TarotCards cards = CardsOf(true);
  return std::any_of(cards.begin(), cards.end(), [](const auto& card) { return card.Rank == TarotRank::Undefined; });
}

}  // namespace tarot
