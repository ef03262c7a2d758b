#include "rules/tarot/card_rules.h"

#include <algorithm>

#include "base/collections.h"

namespace tarot {

using Settings = TarotCoreGameSettings;

const std::map<int, std::array<int, 3>>& Settings::HandfulBonusRequiredJokers() {
  static const std::map<int, std::array<int, 3>> trumps{{3, {13, 15, 18}}, {4, {10, 13, 15}}, {5, {8, 10, 13}}};
  return trumps;
}

const std::map<TarotContractType, int>& Settings::ContractMultiplier() {
  static const std::map<TarotContractType, int> multipliers{{TarotContractType::Small, 1},
                                                            {TarotContractType::Guard, 2},
                                                            {TarotContractType::GuardWithout, 4},
                                                            {TarotContractType::GuardAgainst, 6}};
  return multipliers;
}

namespace TarotSharedCoreGameUtils {
namespace {

bool IsPlain(TarotSuit suit) {
  return suit >= TarotSuit::Diamonds && suit <= TarotSuit::Clubs;
}

bool HoldsTrumpAbove(Cards hand, const TarotCardVo* highest) {
  return std::any_of(hand.begin(), hand.end(), [&](const TarotCardVo& card) {
    return IsTrump(card.Suit) && (!highest || card.Rank > highest->Rank);
  });
}

// A player who can beat the highest trump has to.
bool IsTrumpHighEnough(const TarotCardVo& card, Cards hand, const TarotCardVo* highest) {
  return !highest || card.Rank > highest->Rank || !HoldsTrumpAbove(hand, highest);
}

bool HoldsSuit(Cards hand, TarotSuit suit) {
  return std::any_of(hand.begin(), hand.end(), [suit](const TarotCardVo& card) { return card.Suit == suit; });
}

}  // namespace

bool IsOudler(TarotRank rank, TarotSuit suit) {
  return rank == TarotRank::Excuse || (IsTrump(suit) && (rank == TarotRank::One || rank == TarotRank::TwentyOne));
}

bool IsPip(TarotRank rank, TarotSuit suit) {
  return IsPlain(suit) && rank >= TarotRank::One && rank <= TarotRank::Ten;
}
bool IsJack(TarotRank rank, TarotSuit suit) {
  return IsPlain(suit) && rank == TarotRank::Jack;
}
bool IsKnight(TarotRank rank, TarotSuit suit) {
  return IsPlain(suit) && rank == TarotRank::Knight;
}
bool IsQueen(TarotRank rank, TarotSuit suit) {
  return IsPlain(suit) && rank == TarotRank::Queen;
}
bool IsKing(TarotRank rank, TarotSuit suit) {
  return IsPlain(suit) && rank == TarotRank::King;
}

float GetCardScoreValue(TarotRank rank, TarotSuit suit) {
  if (IsOudler(rank, suit)) return Settings::OudlerScore;
  if (IsTrump(suit)) return Settings::TrumpScore;
  if (IsPip(rank, suit)) return Settings::PipScore;
  if (IsJack(rank, suit)) return Settings::JackScore;
  if (IsKnight(rank, suit)) return Settings::KnightScore;
  if (IsQueen(rank, suit)) return Settings::QueenScore;
  return IsKing(rank, suit) ? Settings::KingScore : 0;
}

float GetCardsScoreSum(Cards cards) {
  float sum = 0;
  for (const TarotCardVo& card : cards) sum += GetCardScoreValue(card);
  return sum;
}

int GetNumberOfDealCards(int numberOfPlayers) {
  if (numberOfPlayers <= 0) return 0;
  return (Settings::NumberOfCards - GetNumberOfDogCards(numberOfPlayers)) / numberOfPlayers;
}

int GetNumberOfDogCards(int numberOfPlayers) {
  return numberOfPlayers < 5 ? 6 : 3;
}

const TarotCardVo* GetLeadingCard(Cards trick) {
  return base::TryGetFirst(trick, [](const TarotCardVo& card) { return card.Suit != TarotSuit::Undefined; });
}

const TarotCardVo* GetHighestTrumpCard(Cards trick) {
  const TarotCardVo* highest = nullptr;
  for (const TarotCardVo& card : trick)
    if (IsTrump(card.Suit) && (!highest || card.Rank > highest->Rank)) highest = &card;
  return highest;
}

std::optional<TarotCards> TryGetCardsOfSuit(Cards cards, TarotSuit suit) {
  TarotCards found;
  std::copy_if(cards.begin(), cards.end(), std::back_inserter(found),
               [suit](const TarotCardVo& card) { return card.Suit == suit; });
  return found.empty() ? std::nullopt : std::optional{std::move(found)};
}

bool IsValidDogCard(const TarotCardVo& card) {
  return !IsOudler(card.Rank, card.Suit) && !IsTrump(card.Suit) && card.Rank != TarotRank::King;
}

bool IsValidTrickCard(const TarotCardVo& card, Cards hand, Cards trick) {
  const TarotCardVo* leading = GetLeadingCard(trick);
  const bool isOpen = !leading || (trick.size() == 1 && leading->Rank == TarotRank::Excuse);
  if (isOpen || card.Rank == TarotRank::Excuse) return true;
  const TarotCardVo* highest = GetHighestTrumpCard(trick);
  if (card.Suit == leading->Suit) return !IsTrump(card.Suit) || IsTrumpHighEnough(card, hand, highest);
  if (HoldsSuit(hand, leading->Suit)) return false;
  if (IsTrump(card.Suit)) return IsTrumpHighEnough(card, hand, highest);
  return card.Suit == TarotSuit::Undefined || !HoldsSuit(hand, TarotSuit::Trump);
}

bool IsCardWinningTrick(const TarotCardVo& card, Cards trick) {
  const TarotCardVo* leading = GetLeadingCard(trick);
  if (!leading) return true;
  if (const TarotCardVo* highest = GetHighestTrumpCard(trick); highest || IsTrump(card.Suit))
    return IsTrump(card.Suit) && (!highest || card.Rank > highest->Rank);
  return card.Suit == leading->Suit && std::none_of(trick.begin(), trick.end(), [&](const TarotCardVo& other) {
           return other.Suit == card.Suit && other.Rank > card.Rank;
         });
}

}  // namespace TarotSharedCoreGameUtils
}  // namespace tarot
