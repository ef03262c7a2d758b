#pragma once

#include <memory>
#include <string>
#include <vector>

#include "rules/romme/cards.h"

namespace romme {

// Sort orders: whether the left card comes before the right one. Jokers come last in all of them.
namespace RommeCardComparer {
using Comparer = bool (*)(const RommeCardVo& left, const RommeCardVo& right);

// By suit from clubs to diamonds, then from two to ace.
bool CompareBySequencesAcesAtEnd(const RommeCardVo& left, const RommeCardVo& right);
// The same from ace to king.
bool CompareBySequencesAcesAtStart(const RommeCardVo& left, const RommeCardVo& right);
// From two to ace, then by suit from diamonds to clubs.
bool CompareBySets(const RommeCardVo& left, const RommeCardVo& right);
}  // namespace RommeCardComparer

// Brings a hand into an order that shows its melds.
namespace RommeSharedSortUtils {

// A meld that the hand could form.
struct Meld {
  // Without the jokers, in the order of the meld.
  RommeCards cards;
  // Where to insert the jokers, in this order.
  std::vector<int> jokerPositions;
  bool operator==(const Meld&) const = default;
};

// A meld, and through its parents the others that can be laid down with it.
struct MeldNode {
  MeldNode(const Meld& ofMeld, std::shared_ptr<const MeldNode> ofParent);

  const Meld& meld;
  std::shared_ptr<const MeldNode> parent;
  // The totals of this meld and all its parents.
  int value;
  int jokerCount;
};

// The second of two equal cards goes after all others, and jokers go last.
RommeCards SortBy(const RommeCards& hand, RommeCardComparer::Comparer comparer);
// For cards in the order of runs: an ace goes after queen and king, or else before two and three.
RommeCards MoveAcesToBestSpots(const RommeCards& cards);

// Lays the hand out by the melds that are worth most together: at most `maximumDepth` + 1 of them, with the jokers that
// the hand holds. The time grows steeply with the depth.
RommeCards GetBestSort(const RommeCards& hand, int maximumDepth);

std::vector<Meld> GetPossibleMelds(const RommeCards& hand);
std::vector<Meld> GetPossibleSequences(const RommeCards& hand, RommeCardComparer::Comparer comparer);
std::vector<Meld> GetPossibleSets(const RommeCards& hand, RommeCardComparer::Comparer comparer);
// Among choices of equal value, the first one wins.
std::vector<Meld> GetOptimalMelding(const std::vector<Meld>& melds, int jokerCount, int maximumDepth);
std::shared_ptr<const MeldNode> GetBestNode(const std::vector<const Meld*>& melds,
                                            std::shared_ptr<const MeldNode> parent, int jokerCount, int maximumDepth,
                                            int depth);
// The melds from index `from` on that share no card with this one.
std::vector<const Meld*> CleanMeldGroup(const std::vector<const Meld*>& melds, std::size_t from, const Meld& meld);
RommeCards GetFinalSorting(std::vector<Meld> melds, const RommeCards& hand);
void RemoveDuplicates(std::vector<Meld>& melds, const std::vector<Meld>& check);
RommeCards GetJokers(const RommeCards& cards);
void RemoveJokers(std::vector<Meld>& melds);
// Whether one of the melds has the cards of this one in a row, after at least one other card.
bool IsSubset(const std::vector<Meld>& melds, const Meld& meld);

// For logs.
std::string ToMeldListString(const std::vector<RommeCards>& melds);
std::string ToMeldListString(const std::vector<Meld>& melds);
std::string ToString(const MeldNode& node);

}  // namespace RommeSharedSortUtils
}  // namespace romme
