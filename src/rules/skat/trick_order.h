#pragma once

#include "rules/skat/card_set.h"

namespace skat {

// The cards of a game sorted by strength, suit by suit, with the trumps last. A rank is a card's place in this order:
// in a set of ranks, the higher bit is the better card of its suit.
class TrickOrder {
 public:
  static constexpr int NumSuits = 5;

  static const TrickOrder& Of(SimSkatAnnounceGameTypeAction game);

  int CardAt(int rank) const { return cards[static_cast<std::size_t>(rank)]; }
  int RankOf(int card) const { return ranks[static_cast<std::size_t>(card)]; }
  CardSet RanksOf(CardSet cardNumbers) const;

  int PointsOf(int rank) const { return points[static_cast<std::size_t>(rank)]; }
  int PointsOfAll(CardSet set) const;
  // The cards of the same suit; the trumps are a suit of their own.
  CardSet SuitOf(int rank) const { return suits[static_cast<std::size_t>(rank)]; }
  // The cards that take the trick from this one.
  CardSet Above(int rank) const { return above[static_cast<std::size_t>(rank)]; }
  // Each suit once, the trumps last; in Null there are none.
  const std::array<CardSet, NumSuits>& Suits() const { return eachSuit; }
  CardSet Trumps() const { return eachSuit.back(); }
  // How many trumps from the top are held, or missing, in a row.
  int TopsOf(CardSet set) const;

  // The card with the most, or the fewest, points: the lowest of equals, and a trump only if there is no other card.
  int Richest(CardSet set) const;
  int Cheapest(CardSet set) const;

 private:
  explicit TrickOrder(SimSkatAnnounceGameTypeAction game);

  std::array<std::uint8_t, NumCards> cards{};
  std::array<std::uint8_t, NumCards> ranks{};
  std::array<std::uint8_t, NumCards> points{};
  std::array<CardSet, NumCards> suits{};
  std::array<CardSet, NumCards> above{};
  std::array<CardSet, NumSuits> eachSuit{};
  // The cards that are worth 0, 2, 3, 4, 10 and 11 points.
  std::array<CardSet, 6> byPoints{};
};

}  // namespace skat
