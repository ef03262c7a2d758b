#pragma once

#include "rules/romme/melds.h"

namespace romme {

// What a meld on the table still takes, worked out once for all cards: players and their helpers ask for many of them.
// A run grows at both ends, a set behind its last card, and the card that a joker stands for takes its place.
class OpenPlaces {
 public:
  explicit OpenPlaces(RommeSharedCoreGameUtils::Cards meld);

  bool TakesAtStart(const RommeCardVo& card) const;
  bool TakesAtEnd(const RommeCardVo& card) const;
  bool Takes(const RommeCardVo& card) const { return TakesAtStart(card) || TakesAtEnd(card); }
  // The place of the joker that the card can replace; -1 if there is none.
  int JokerFor(const RommeCardVo& card) const;

 private:
  bool IsMissingInSet(const RommeCardVo& card) const;
  bool BelongsAt(const RommeCardVo& card, int position) const;

  RommeSharedCoreGameUtils::Cards cards;
  int naturals = 0;
  int firstJoker = -1;
  bool isRun = false;
  RommeRank rank = RommeRank::Undefined;
  RommeSuit suit = RommeSuit::Undefined;
  // Of a run: where its first card stands in the order of ranks.
  int start = 0;
};

}  // namespace romme
