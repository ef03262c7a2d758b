#include "games/tarot/table/tarot_card_view.h"

namespace tarot {

std::string TarotCardView::GetSuitString(int suit) const {
  const auto value = static_cast<TarotSuit>(suit);
  return value == TarotSuit::Undefined ? "" : tarot::GetSuitString(value);
}

std::string TarotCardView::GetRankString(int rank) const {
  const auto value = static_cast<TarotRank>(rank);
  if (value == TarotRank::Excuse) return "X";
  return value == TarotRank::One ? "A" : tarot::GetRankString(value);
}

match::PileCardView& TarotCardViewFactory::GetCardView(const TarotCardVo& card) {
  match::PileCardView& view = GetCardView(card.Id);
  SetCardValues(view, static_cast<int>(card.Suit), static_cast<int>(card.Rank));
  return view;
}

// The Excuse, the suits from one to king, the trumps.
int TarotCardViewFactory::GetSpriteIndexByCardValues(int suit, int rank) const {
  constexpr int CardsInSuit = 14;
  constexpr int LastBeforeTrumps = 4 * CardsInSuit;
  const auto value = static_cast<TarotRank>(rank);
  if (value == TarotRank::Excuse) return 0;
  const bool isNumber = value >= TarotRank::One && value <= TarotRank::TwentyOne;
  if (static_cast<TarotSuit>(suit) == TarotSuit::Trump) return isNumber ? LastBeforeTrumps + rank : -1;
  const bool isSuit = suit >= static_cast<int>(TarotSuit::Diamonds) && suit <= static_cast<int>(TarotSuit::Clubs);
  if (!isSuit) return -1;
  if (value >= TarotRank::One && value <= TarotRank::Ten) return suit * CardsInSuit + rank;
  const bool isFace = value >= TarotRank::Jack && value <= TarotRank::King;
  return isFace ? suit * CardsInSuit + 11 + rank - static_cast<int>(TarotRank::Jack) : -1;
}

}  // namespace tarot
