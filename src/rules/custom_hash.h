#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <fmt/format.h>
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"
#include "base/record.h"

// Short fingerprints of cards, piles and sets of piles. Client and service both compute them, to check cheaply that
// they see the same table.
namespace rules {

// A card of any game.
template <class T>
concept Card = requires(const T& card) {
  { card.Id } -> std::convertible_to<std::int32_t>;
  card.Rank;
  card.Suit;
};

// Base64 of the MD5 of the text.
std::string GetCustomHashCode(std::string_view text);

// Only the id counts, so that a hidden card has the fingerprint of the open one.
template <Card TCard>
std::string GetCustomHashCode(const TCard& card) {
  return GetCustomHashCode(std::string_view{std::to_string(card.Id)});
}
// Empty for a null pointer.
template <Card TCard>
std::string GetCustomHashCode(const TCard* card) {
  return card ? GetCustomHashCode(*card) : std::string{};
}

namespace detail {
// Lists hold their items by value or by pointer.
template <class T>
const auto& ItemOf(const T& item) {
  if constexpr (requires { *item; }) {
    if (!item) throw base::Error("A fingerprint of nothing");
    return *item;
  } else {
    return item;
  }
}
}  // namespace detail

// The fingerprint of a list; the order of its items counts.
template <class List>
std::string GetCustomHashCodeByItems(const List& list) {
  std::string text;
  for (const auto& item : list) text += detail::ItemOf(item).GetCustomHashCode();
  return GetCustomHashCode(std::string_view{text});
}

// The fingerprint of one pile, whatever the order of its cards; empty for a negative index.
template <class TPileTypeEnum, class Cards>
std::string GetCustomHashCode(TPileTypeEnum pileTypeEnum, std::int32_t pileIndex, const Cards& pileCards,
                              bool includeIndex) {
  if (pileIndex < 0) return {};
  std::vector<typename Cards::value_type> ordered(pileCards.begin(), pileCards.end());
  std::stable_sort(ordered.begin(), ordered.end(), [](const auto& left, const auto& right) {
    return detail::ItemOf(left).Id < detail::ItemOf(right).Id;
  });
  const std::string prefix = includeIndex ? fmt::format("{}_{}_", base::NameOf(pileTypeEnum), pileIndex) : "";
  return GetCustomHashCode(std::string_view{prefix + GetCustomHashCodeByItems(ordered)});
}

// The fingerprint of a whole table. A snapshot has a `Pile` with `Type` and `Index`, and its own fingerprint.
template <class Snapshot>
std::string GetCustomHashCode(const std::vector<Snapshot>& pileSnapshots) {
  std::vector<Snapshot> ordered = pileSnapshots;
  std::stable_sort(ordered.begin(), ordered.end(), [](const auto& left, const auto& right) {
    const auto& leftPile = detail::ItemOf(detail::ItemOf(left).Pile);
    const auto& rightPile = detail::ItemOf(detail::ItemOf(right).Pile);
    return std::pair{leftPile.Type, leftPile.Index} < std::pair{rightPile.Type, rightPile.Index};
  });
  return GetCustomHashCodeByItems(ordered);
}

}  // namespace rules
