#pragma once

#include <boost/describe.hpp>
#include <string>
#include <tuple>
#include <vector>

#include "rules/card.h"

// The cards and piles of Tarot.
namespace tarot {

// The Excuse has no suit.
enum class TarotSuit { Undefined = -1, Diamonds = 0, Hearts = 1, Spades = 2, Clubs = 3, Trump = 4 };
BOOST_DESCRIBE_ENUM(TarotSuit, Undefined, Diamonds, Hearts, Spades, Clubs, Trump)

// Trumps have the numbers 1 to 21; the plain suits have 1 to 10, and the faces.
enum class TarotRank {
  // A hidden card.
  Undefined = -1,
  Excuse = 0,
  One = 1,
  Two = 2,
  Three = 3,
  Four = 4,
  Five = 5,
  Six = 6,
  Seven = 7,
  Eight = 8,
  Nine = 9,
  Ten = 10,
  Eleven = 11,
  Twelve = 12,
  Thirteen = 13,
  Fourteen = 14,
  Fifteen = 15,
  Sixteen = 16,
  Seventeen = 17,
  Eighteen = 18,
  Nineteen = 19,
  Twenty = 20,
  TwentyOne = 21,
  Jack = 22,
  Knight = 23,
  Queen = 24,
  King = 25
};
BOOST_DESCRIBE_ENUM(TarotRank, Undefined, Excuse, One, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Eleven,
                    Twelve, Thirteen, Fourteen, Fifteen, Sixteen, Seventeen, Eighteen, Nineteen, Twenty, TwentyOne,
                    Jack, Knight, Queen, King)

enum class TarotContractType { None = 0, Pass = 1, Small = 2, Guard = 3, GuardWithout = 4, GuardAgainst = 5 };
BOOST_DESCRIBE_ENUM(TarotContractType, None, Pass, Small, Guard, GuardWithout, GuardAgainst)

enum class TarotPileType { Deal = 0, PlayerHand = 1, Trick = 2, PlayerTrick = 3, Dog = 4, Drag = 5 };
BOOST_DESCRIBE_ENUM(TarotPileType, Deal, PlayerHand, Trick, PlayerTrick, Dog, Drag)

using TarotCardVo = rules::CardVo<TarotSuit, TarotRank>;
using TarotCards = std::vector<TarotCardVo>;

// How players hold their cards: trumps, the Excuse, then the suits in alternating colours, each from the top.
bool LiesBefore(const TarotCardVo& left, const TarotCardVo& right);

std::string GetRankString(TarotRank rank);
std::string GetSuitString(TarotSuit suit);
// "♥Q_42"
std::string ToString(const TarotCardVo& card);
// "Q♥" without the id.
std::string ToString(const TarotCardVo& card, bool includeId);

// Names a pile of the table.
struct TarotPileVo {
  TarotPileType Type = TarotPileType::Deal;
  // The seat of a hand; for won tricks, 0 is the side of the local player.
  int Index = 0;
  bool operator==(const TarotPileVo&) const = default;
};
BOOST_DESCRIBE_STRUCT(TarotPileVo, (), (Type, Index))
// "PlayerHand, 2"
std::string ToString(const TarotPileVo& pile);

}  // namespace tarot
