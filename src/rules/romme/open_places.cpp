#include "rules/romme/open_places.h"

#include <algorithm>

namespace romme {

using RommeSharedCoreGameUtils::MaxMeldSetSize;
using RommeSharedCoreGameUtils::SequenceOrder;

OpenPlaces::OpenPlaces(RommeSharedCoreGameUtils::Cards meld) : cards(meld) {
  for (std::size_t index = 0; index < cards.size(); ++index) {
    const RommeCardVo& card = cards[index];
    if (card.Rank == RommeRank::Joker) {
      if (firstJoker < 0) firstJoker = static_cast<int>(index);
      continue;
    }
    if (++naturals == 1) {
      rank = card.Rank;
      suit = card.Suit;
      // An ace that comes first is a low one.
      start = static_cast<int>(rank) - 1 - static_cast<int>(index);
    } else if (card.Rank != rank) {
      isRun = true;
    }
  }
}

bool OpenPlaces::IsMissingInSet(const RommeCardVo& card) const {
  return card.Rank == rank &&
         std::none_of(cards.begin(), cards.end(), [&](const RommeCardVo& other) { return other.Suit == card.Suit; });
}

bool OpenPlaces::BelongsAt(const RommeCardVo& card, int position) const {
  return card.Suit == suit && card.Rank == SequenceOrder[static_cast<std::size_t>(position)];
}

bool OpenPlaces::TakesAtStart(const RommeCardVo& card) const {
  if (!isRun || start == 0) return false;
  const int size = static_cast<int>(cards.size());
  return card.Rank == RommeRank::Joker ? 2 * naturals > size : BelongsAt(card, start - 1);
}

bool OpenPlaces::TakesAtEnd(const RommeCardVo& card) const {
  const int size = static_cast<int>(cards.size());
  if (isRun ? start + size >= static_cast<int>(SequenceOrder.size()) : size >= MaxMeldSetSize) return false;
  if (card.Rank == RommeRank::Joker) return 2 * naturals > size;
  return isRun ? BelongsAt(card, start + size) : IsMissingInSet(card);
}

int OpenPlaces::JokerFor(const RommeCardVo& card) const {
  if (firstJoker < 0 || card.Rank == RommeRank::Joker) return -1;
  if (!isRun) return IsMissingInSet(card) ? firstJoker : -1;
  if (card.Suit != suit) return -1;
  for (int index = firstJoker; index < static_cast<int>(cards.size()); ++index) {
    const bool isJoker = cards[static_cast<std::size_t>(index)].Rank == RommeRank::Joker;
    if (isJoker && BelongsAt(card, start + index)) return index;
  }
  return -1;
}

}  // namespace romme
