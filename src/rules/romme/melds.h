#pragma once

#include <array>
#include <span>

#include "rules/romme/cards.h"

namespace romme {

// `Open`: the cards can still become such a meld if others are added. `Valid`: they are one.
enum class MeldState {
  Unknown = 0,
  OpenSequence = 1,
  OpenSet = 2,
  ValidSequence = 3,
  ValidSet = 4,
  Invalid = 5,
  TooManyJokersInSet = 6
};
BOOST_DESCRIBE_ENUM(MeldState, Unknown, OpenSequence, OpenSet, ValidSequence, ValidSet, Invalid, TooManyJokersInSet)

// What counts as a meld. A run (sequence) holds neighbours of one suit in their order, with the ace below the two or
// above the king; a set holds one rank in different suits. No meld has more jokers than other cards.
namespace RommeSharedCoreGameUtils {

using Cards = std::span<const RommeCardVo>;

inline constexpr int MinMeldCardAmount = 3;
inline constexpr int MaxMeldSetSize = 4;
inline constexpr int MaxMeldSequenceSize = 13;
inline constexpr std::array SequenceOrder{RommeRank::Ace,  RommeRank::Two, RommeRank::Three, RommeRank::Four,
                                          RommeRank::Five, RommeRank::Six, RommeRank::Seven, RommeRank::Eight,
                                          RommeRank::Nine, RommeRank::Ten, RommeRank::Jack,  RommeRank::Queen,
                                          RommeRank::King, RommeRank::Ace};

MeldState GetMeldSequenceState(Cards cards);
MeldState GetMeldSetState(Cards cards);
constexpr bool IsJokerAmountInMeldValid(int cardCount, int jokerCount) {
  return cardCount - jokerCount >= jokerCount;
}
constexpr bool IsValidMeldSequence(int cardCount, int jokerCount) {
  return cardCount >= MinMeldCardAmount && IsJokerAmountInMeldValid(cardCount, jokerCount);
}
constexpr bool IsValidMeldSet(int cardCount, int jokerCount) {
  return cardCount <= MaxMeldSetSize && IsValidMeldSequence(cardCount, jokerCount);
}

// These cards are a meld or can become one.
bool IsMeldStateExtendable(Cards cards);
bool IsMeldStateValidAndComplete(Cards cards);
// Arranges chosen cards of the hand as a meld: as given, as they lie in the hand, or with jokers in the gaps. If only
// the hand can fill the gaps, they stay in the order of the hand. Empty if they can't become a meld.
RommeCards ArrangeMeld(Cards cards, Cards hand);
// No card fits any more.
bool IsCompleteSetOrSequence(Cards cards);
bool CanAppendCard(Cards meld, const RommeCardVo& card);
bool CanPrependCard(Cards meld, const RommeCardVo& card);
// Only jokers are replaced.
bool CanReplaceCardAtPosition(Cards meld, const RommeCardVo& card, int position);

// The rank that a joker stands for: "Joker" in a run of jokers only, "Undefined" where no rank fits.
RommeRank GetJokerRankInSequence(const RommeCardVo& joker, Cards sequence);
// The neighbours in a run; "Undefined" for jokers and hidden cards.
RommeRank GetNextRank(RommeRank rank);
inline RommeRank GetNextRank(const RommeCardVo& card) {
  return GetNextRank(card.Rank);
}
RommeRank GetPreviousRank(const RommeCardVo& card);
// Aces are only valid at the ends. Before any other rank there must be enough lower ranks to fill the places.
bool IsSequencePositionValid(RommeRank rank, int index, int sequenceLength);

// The melds whose cards are next to each other in the hand. A single meld never takes the whole hand, since one card
// must be left for the discard.
std::vector<HandMeld> GetHandMelds(Cards hand);
// Adds the following cards of the hand to a part of a meld for as long as they fit.
void ExtendHandMeld(Cards hand, RommeCards& meldPart);
void RemoveBoundaryJokersIfStillValidAndComplete(RommeCards& meld);
inline bool IsLastMeld(Cards hand, Cards meldPart) {
  return meldPart.size() >= hand.size();
}

// The card as it is sent, without its face if `obfuscate`.
template <rules::Card TCard>
RommeCardVo GetCardVo(const TCard& card, bool obfuscate) {
  if (obfuscate) return {card.Id, RommeRank::Undefined, RommeSuit::Undefined};
  return {card.Id, card.Rank, card.Suit};
}
// The same for a list of cards or of pointers to cards.
template <class List>
RommeCards GetCardVoList(const List& cards, bool obfuscate) {
  RommeCards values;
  values.reserve(cards.size());
  for (const auto& card : cards) values.push_back(GetCardVo(rules::detail::ItemOf(card), obfuscate));
  return values;
}
inline RommePileVo GetRommePileVo(RommePileType pileType, int index) {
  return {pileType, index};
}

}  // namespace RommeSharedCoreGameUtils
}  // namespace romme
