#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <vector>

#include "rules/skat/values.h"

namespace skat {

// One bit per card, so that the many questions of a machine player about cards cost next to nothing.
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
// All that come before this one.
constexpr CardSet SetBelow(int card) {
  return SetOf(card) - 1;
}

// The cards of the three seats, then the skat.
using CardsByPlace = std::array<CardSet, NumPlayers + 1>;
inline constexpr std::size_t SkatPlace = NumPlayers;

}  // namespace skat
