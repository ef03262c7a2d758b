#include "games/romme/table/romme_pile_view.h"

#include "match/piles/named_attribute.h"

namespace romme {

void RommePileView::Configure(engine::Attributes& attributes) {
  PileView::Configure(attributes);
  TypeId = static_cast<int>(match::ReadNamed(attributes, "type", GetType()));
}

RommeCards RommePileView::GetCards() const {
  RommeCards cards;
  cards.reserve(cardViews.size());
  for (match::PileCardView* card : cardViews) cards.push_back(RommeCardView::Of(*card).GetCard());
  return cards;
}

std::vector<RommeCardView*> RommePileView::GetRommeCardViews() const {
  std::vector<RommeCardView*> cards;
  cards.reserve(cardViews.size());
  for (match::PileCardView* card : cardViews) cards.push_back(&RommeCardView::Of(*card));
  return cards;
}

void RommePileView::RemoveCardView(match::PileCardView& cardView, const match::CardMove& move) {
  PileView::RemoveCardView(cardView, move);
  cardView.SetShaded(false);
  RommeCardView& card = RommeCardView::Of(cardView);
  card.ShowErrorHighlight(false);
  card.ShowUpdateHighlight(false, true);
}

}  // namespace romme
