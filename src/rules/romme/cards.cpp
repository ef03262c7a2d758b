#include "rules/romme/cards.h"

#include <algorithm>
#include <fmt/format.h>

namespace romme {

std::string ToString(RommeSuit suit) {
  switch (suit) {
    case RommeSuit::Undefined:
      return "☆";
    case RommeSuit::Diamonds:
      return "♦";
    case RommeSuit::Hearts:
      return "♥";
    case RommeSuit::Spades:
      return "♠";
    case RommeSuit::Clubs:
      return "♣";
  }
  return {};
}

std::string ToString(RommeRank rank) {
  static constexpr const char* texts[] = {"?", "Jo", "A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"};
  const auto index = static_cast<std::size_t>(static_cast<int>(rank) + 1);
  return index < std::size(texts) ? texts[index] : "";
}

std::string ToString(const RommeCardVo& card) {
  const std::string suit = card.Rank == RommeRank::Undefined ? "?" : ToString(card.Suit);
  return fmt::format("{}_{}{}", card.Id, suit, ToString(card.Rank));
}

std::string ToString(const RommePileVo& pile) {
  const std::string name = base::NameOf(pile.Type);
  const bool isNumbered = pile.Type == RommePileType::PlayerHand || pile.Type == RommePileType::Meld;
  return isNumbered ? fmt::format("{} ({})", name, pile.Index) : name;
}

std::string ToString(const PileSnapshot& snapshot) {
  std::string cards;
  for (const RommeCardVo& card : snapshot.Cards) cards += ToString(card) + ", ";
  return fmt::format("\n\tPileSnapshot\n\t--------------\n\tPile: {}\n\tCards: {}\n", ToString(snapshot.Pile), cards);
}

bool HandMeld::IsEqualTo(const HandMeld& other) const {
  return Index == other.Index && std::equal(Cards.begin(), Cards.end(), other.Cards.begin(), other.Cards.end(),
                                            [](const auto& left, const auto& right) { return left.Id == right.Id; });
}

}  // namespace romme
