#pragma once

#include "rules/romme/melds.h"

namespace romme {

// The cards that a meld on the table still takes, worked out once, since callers ask about many cards. A run grows at
// both ends, a set after its last card, and a joker is replaced by the card that it stands for.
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
  // The place of a run's first card in `SequenceOrder`.
  int start = 0;
};

}  // namespace romme
