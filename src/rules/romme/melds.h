#pragma once

#include <array>
#include <span>

#include "rules/romme/cards.h"

namespace romme {

// Open cards can still become a meld of that kind by adding cards; valid ones are one.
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

// What is a meld. A run (sequence) holds neighbours of one suit in their order, with the ace below the two or above the
// king; a set holds one rank in different suits. No meld has more jokers than other cards.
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
// These cards of the hand in the order of the meld that they are: as given, as they lie in the hand, or with jokers
// where a card is missing. In some order while the hand still has what is missing, and empty if it hasn't.
RommeCards ArrangeMeld(Cards cards, Cards hand);
// No card fits any more.
bool IsCompleteSetOrSequence(Cards cards);
bool CanAppendCard(Cards meld, const RommeCardVo& card);
bool CanPrependCard(Cards meld, const RommeCardVo& card);
// Only jokers are replaced.
bool CanReplaceCardAtPosition(Cards meld, const RommeCardVo& card, int position);

// Which rank a joker stands for. "Joker" in a run of nothing else, "Undefined" where no rank fits.
RommeRank GetJokerRankInSequence(const RommeCardVo& joker, Cards sequence);
// The neighbours in a run; "Undefined" for jokers and hidden cards.
RommeRank GetNextRank(RommeRank rank);
inline RommeRank GetNextRank(const RommeCardVo& card) {
  return GetNextRank(card.Rank);
}
RommeRank GetPreviousRank(const RommeCardVo& card);
// Aces stand at the ends, and before every other rank there must be room for the lower ones.
bool IsSequencePositionValid(RommeRank rank, int index, int sequenceLength);

// The melds that lie together in the hand as it is sorted. A hand that is one single meld has none: one card must stay
// to be discarded.
std::vector<HandMeld> GetHandMelds(Cards hand);
// Adds the following cards of the hand to a part of a meld for as long as they fit.
void ExtendHandMeld(Cards hand, RommeCards& meldPart);
void RemoveBoundaryJokersIfStillValidAndComplete(RommeCards& meld);
inline bool IsLastMeld(Cards hand, Cards meldPart) {
  return meldPart.size() >= hand.size();
}

// Of a card or a card's view; without its face when others may not see it.
template <rules::Card TCard>
RommeCardVo GetCardVo(const TCard& card, bool obfuscate) {
  if (obfuscate) return {card.Id, RommeRank::Undefined, RommeSuit::Undefined};
  return {card.Id, card.Rank, card.Suit};
}
// Of a list of cards or of pointers to cards.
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
