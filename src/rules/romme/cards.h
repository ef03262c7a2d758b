#pragma once

#include <boost/describe.hpp>
#include <string>
#include <tuple>
#include <vector>

#include "rules/card.h"

// The cards and piles of Romme. Ids tell the physical cards of the two decks apart, so cards are compared by their ids.
namespace romme {

enum class RommeRank {
  // A hidden card.
  Undefined = -1,
  Joker = 0,
  Ace = 1,
  Two = 2,
  Three = 3,
  Four = 4,
  Five = 5,
  Six = 6,
  Seven = 7,
  Eight = 8,
  Nine = 9,
  Ten = 10,
  Jack = 11,
  Queen = 12,
  King = 13
};
BOOST_DESCRIBE_ENUM(RommeRank, Undefined, Joker, Ace, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen,
                    King)

// Jokers have no suit.
enum class RommeSuit { Undefined = -1, Diamonds = 0, Hearts = 1, Spades = 2, Clubs = 3 };
BOOST_DESCRIBE_ENUM(RommeSuit, Undefined, Diamonds, Hearts, Spades, Clubs)

enum class RommePileType {
  Draw = 0,
  Discard = 1,
  PlayerHand = 2,
  Meld = 3,
  Drag = 4,
  Temp = 5,
  LayOffSequencePile = 6
};
BOOST_DESCRIBE_ENUM(RommePileType, Draw, Discard, PlayerHand, Meld, Drag, Temp, LayOffSequencePile)

using RommeCardVo = rules::CardVo<RommeSuit, RommeRank>;
using RommeCards = std::vector<RommeCardVo>;

std::string ToString(RommeSuit suit);
std::string ToString(RommeRank rank);
// "17_♥Q"
std::string ToString(const RommeCardVo& card);

// Names a pile of the table.
struct RommePileVo {
  RommePileType Type = RommePileType::Draw;
  // Which hand or which meld.
  int Index = 0;
  bool operator==(const RommePileVo&) const = default;
};
BOOST_DESCRIBE_STRUCT(RommePileVo, (), (Type, Index))
constexpr auto FactsOf(const RommePileVo*) {
  return std::tuple{base::DeclaredDefault<&RommePileVo::Type, int>{-1},
                    base::DeclaredDefault<&RommePileVo::Index, int>{-1}};
}
// "Meld (2)"
std::string ToString(const RommePileVo& pile);

// The cards in a pile.
struct PileSnapshot {
  RommePileVo Pile;
  RommeCards Cards;
  bool operator==(const PileSnapshot&) const = default;

  std::string GetCustomHashCode() const {
    return rules::GetCustomHashCode(Pile.Type, Pile.Index, Cards, Pile.Type == RommePileType::Meld);
  }
};
BOOST_DESCRIBE_STRUCT(PileSnapshot, (), (Pile, Cards))
std::string ToString(const PileSnapshot& snapshot);

// A meld whose cards are next to each other in a hand.
struct HandMeld {
  int Index = 0;
  RommeCards Cards;

  // Compares the index and the ids of the cards, since faces may be hidden.
  bool IsEqualTo(const HandMeld& other) const;
};

struct RommeCoreGameSettings {
  static constexpr int NumberOfCards = 110;
  static constexpr int NumberOfCardDecks = 2;
  static constexpr int NumberOfJokers = 6;
  static constexpr int NumberOfDealCardsPerPlayer = 13;
  static constexpr bool ObfuscateOpponentCards = true;

  // The points of a card; -1 for a hidden one.
  static constexpr int RankScoreValues(RommeRank rank) {
    switch (rank) {
      case RommeRank::Joker:
        return 20;
      case RommeRank::Ace:
        return 11;
      case RommeRank::Jack:
      case RommeRank::Queen:
      case RommeRank::King:
        return 10;
      default:
        return static_cast<int>(rank);
    }
  }
};

}  // namespace romme
