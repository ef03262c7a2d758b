#include "rules/tarot/cards.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace tarot {

bool LiesBefore(const TarotCardVo& left, const TarotCardVo& right) {
  constexpr std::array order{TarotSuit::Trump,  TarotSuit::Undefined, TarotSuit::Spades,
                             TarotSuit::Hearts, TarotSuit::Clubs,     TarotSuit::Diamonds};
  const auto placeOf = [&order](TarotSuit suit) { return std::find(order.begin(), order.end(), suit); };
  return left.Suit == right.Suit ? left.Rank > right.Rank : placeOf(left.Suit) < placeOf(right.Suit);
}

std::string GetRankString(TarotRank rank) {
  switch (rank) {
    case TarotRank::Undefined:
      return "?";
    case TarotRank::Excuse:
      return "E";
    case TarotRank::Jack:
      return "J";
    case TarotRank::Knight:
      return "C";
    case TarotRank::Queen:
      return "Q";
    case TarotRank::King:
      return "K";
    default:
      return rank >= TarotRank::One && rank <= TarotRank::TwentyOne ? std::to_string(static_cast<int>(rank)) : "";
  }
}

std::string GetSuitString(TarotSuit suit) {
  switch (suit) {
    case TarotSuit::Undefined:
      return "?";
    case TarotSuit::Diamonds:
      return "♦";
    case TarotSuit::Hearts:
      return "♥";
    case TarotSuit::Spades:
      return "♠";
    case TarotSuit::Clubs:
      return "♣";
    case TarotSuit::Trump:
      return "☆";
  }
  return {};
}

std::string ToString(const TarotCardVo& card) {
  return ToString(card, true);
}

std::string ToString(const TarotCardVo& card, bool includeId) {
  const std::string rank = GetRankString(card.Rank);
  const std::string suit = GetSuitString(card.Suit);
  return includeId ? fmt::format("{}{}_{}", suit, rank, card.Id) : rank + suit;
}

std::string ToString(const TarotPileVo& pile) {
  const std::string name = base::NameOf(pile.Type);
  return pile.Type == TarotPileType::PlayerHand ? fmt::format("{}, {}", name, pile.Index) : name;
}

}  // namespace tarot
