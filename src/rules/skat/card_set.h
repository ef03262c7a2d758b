#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <vector>

#include "rules/skat/values.h"

namespace skat {

// A bit for each card: what a player asks of his cards while he thinks then takes him next to no time.
using CardSet = std::uint32_t;

constexpr int CountOf(CardSet cards) {
  return std::popcount(cards);
}
constexpr int LowestOf(CardSet cards) {
  return std::countr_zero(cards);
}
constexpr int HighestOf(CardSet cards) {
  return NumCards - 1 - std::countl_zero(cards);
}
constexpr CardSet WithoutLowest(CardSet cards) {
  return cards & (cards - 1);
}
constexpr CardSet SetOf(int card) {
  return CardSet{1} << card;
}
inline CardSet SetOf(const std::vector<int>& cards) {
  CardSet set = 0;
  for (const int card : cards) set |= SetOf(card);
  return set;
}

// The cards of the three seats, and the skat at last.
using CardsByPlace = std::array<CardSet, NumPlayers + 1>;
inline constexpr std::size_t SkatPlace = NumPlayers;

}  // namespace skat
