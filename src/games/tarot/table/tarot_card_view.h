#pragma once

#include "match/piles/card_view_factory.h"
#include "rules/tarot/cards.h"

namespace tarot {

// A card on a table of Tarot.
class TarotCardView final : public match::PileCardView {
  // As they are printed on cards, where the Excuse and the ones have letters of their own.
  std::string GetSuitString(int suit) const override;
  std::string GetRankString(int rank) const override;
  BOOST_DESCRIBE_CLASS(TarotCardView, (match::PileCardView), (), (), ())
};

// The cards of Tarot. There is one factory for all matches of an app.
class TarotCardViewFactory final : public match::CardViewFactory {
 public:
  using CardViewFactory::CardViewFactory;
  using CardViewFactory::GetCardView;

  // The card as this player may see it now.
  match::PileCardView& GetCardView(const TarotCardVo& card);
  int GetSpriteIndexByCardValues(int suit, int rank) const override;
};

}  // namespace tarot
