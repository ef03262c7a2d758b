#include "rules/romme/card_text.h"

#include <fmt/format.h>
#include <sstream>

#include "base/error.h"

namespace romme {
namespace {

constexpr std::string_view Ranks = "A23456789TJQK";
constexpr std::string_view Suits = "DHSC";

RommeCardVo ParseCard(const std::string& word, int id) {
  if (word == "JO") return {id, RommeRank::Joker, RommeSuit::Undefined};
  if (word == "??") return {id, RommeRank::Undefined, RommeSuit::Undefined};
  const std::size_t rank = word.size() == 2 ? Ranks.find(word[0]) : Ranks.npos;
  const std::size_t suit = word.size() == 2 ? Suits.find(word[1]) : Suits.npos;
  if (rank == Ranks.npos || suit == Suits.npos) throw base::Error(fmt::format("\"{}\" is no card", word));
  return {id, static_cast<RommeRank>(rank + 1), static_cast<RommeSuit>(suit)};
}

std::string ToText(const RommeCardVo& card) {
  if (card.Rank == RommeRank::Joker) return "JO";
  if (card.Rank == RommeRank::Undefined) return "??";
  return {Ranks.at(static_cast<std::size_t>(card.Rank) - 1), Suits.at(static_cast<std::size_t>(card.Suit))};
}

}  // namespace

RommeCards ParseCards(std::string_view text, int firstId) {
  RommeCards cards;
  std::istringstream words{std::string{text}};
  for (std::string word; words >> word;) cards.push_back(ParseCard(word, firstId + static_cast<int>(cards.size())));
  return cards;
}

std::string ToText(const RommeCards& cards) {
  std::string text;
  for (const RommeCardVo& card : cards) text += (text.empty() ? "" : " ") + ToText(card);
  return text;
}

}  // namespace romme
