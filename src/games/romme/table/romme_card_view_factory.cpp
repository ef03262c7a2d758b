#include "games/romme/table/romme_card_view_factory.h"

namespace romme {

RommeCardView& RommeCardViewFactory::GetCardView(const RommeCardVo& card) {
  RommeCardView& view = GetCardView(card.Id);
  SetCardValues(view, static_cast<int>(card.Suit), static_cast<int>(card.Rank));
  return view;
}

// From two to ace, suit by suit; the joker comes last.
int RommeCardViewFactory::GetSpriteIndexByCardValues(int suit, int rank) const {
  constexpr int RanksInSuit = 13;
  constexpr int Joker = 52;
  if (rank == static_cast<int>(RommeRank::Joker)) return Joker;
  const bool isCard = suit >= static_cast<int>(RommeSuit::Diamonds) && suit <= static_cast<int>(RommeSuit::Clubs) &&
                      rank >= static_cast<int>(RommeRank::Ace) && rank <= static_cast<int>(RommeRank::King);
  if (!isCard) return -1;
  const int place = rank == static_cast<int>(RommeRank::Ace) ? RanksInSuit - 1 : rank - 2;
  return suit * RanksInSuit + place;
}

}  // namespace romme
