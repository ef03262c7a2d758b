#include "rules/tarot/cards.h"

#include <fmt/format.h>

namespace tarot {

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
