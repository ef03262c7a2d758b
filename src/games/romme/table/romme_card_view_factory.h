#pragma once

#include "games/romme/table/romme_card_view.h"
#include "match/piles/card_view_factory.h"

namespace romme {

// The cards of Romme. One for all matches of an app.
class RommeCardViewFactory final : public match::CardViewFactory {
 public:
  using CardViewFactory::CardViewFactory;
  using CardViewFactory::SetCardValues;

  RommeCardView& GetCardView(int id) { return RommeCardView::Of(CardViewFactory::GetCardView(id)); }
  // The card as this player may see it now.
  RommeCardView& GetCardView(const RommeCardVo& card);

 private:
  int GetSpriteIndexByCardValues(int suit, int rank) const override;
};

}  // namespace romme
