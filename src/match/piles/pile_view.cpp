#include "match/piles/pile_view.h"

#include <algorithm>

namespace match {

void PileView::Configure(engine::Attributes& attributes) {
  PileIndex = static_cast<int>(attributes.Number("index", static_cast<float>(PileIndex)));
  AutoRegistration = attributes.Flag("auto-registration", AutoRegistration);
  forceFaceDown = attributes.Flag("face-down", forceFaceDown);
  elevationDistance = attributes.Number("rise", elevationDistance);
  // Lets hit tests find what is beneath a dragged card.
  if (attributes.Flag("lets-pointer-through")) GetNode().Add<engine::CanvasGroup>().BlocksRaycasts = false;
}

PileCardView* PileView::GetCardView(int cardId) const {
  const auto found = std::find_if(cardViews.begin(), cardViews.end(),
                                  [cardId](const PileCardView* card) { return card->GetId() == cardId; });
  return found == cardViews.end() ? nullptr : *found;
}

int PileView::GetCardViewIndexPosition(const PileCardView& cardView) const {
  const auto found = std::find(cardViews.begin(), cardViews.end(), &cardView);
  return found == cardViews.end() ? -1 : static_cast<int>(found - cardViews.begin());
}

void PileView::AddCardView(PileCardView& cardView, const CardMove& move) {
  const bool goesOnTop = move.Position < 0 || move.Position > AmountCards();
  cardViews.insert(goesOnTop ? cardViews.end() : cardViews.begin() + move.Position, &cardView);
  cardView.SetForceFaceDown(forceFaceDown);
  cardView.SetElevationDistance(elevationDistance);
  cardView.GetNode().SetParent(GetCardContainer(), engine::Keep::World);
  if (move.UpdateLayout) UpdateLayout(move.TimeMultiplier);
}

void PileView::RemoveCardView(PileCardView& cardView, const CardMove& move) {
  cardView.SetForceFaceDown(false);
  std::erase(cardViews, &cardView);
  if (move.UpdateLayout) UpdateLayout(move.TimeMultiplier);
}

void PileView::MoveCardViewToIndex(PileCardView& cardView, const CardMove& move) {
  const int from = GetCardViewIndexPosition(cardView);
  if (from < 0 || move.Position < 0 || move.Position >= AmountCards() || move.Position == from) return;
  cardViews.erase(cardViews.begin() + from);
  cardViews.insert(cardViews.begin() + move.Position, &cardView);
  if (move.UpdateLayout) UpdateLayout(move.TimeMultiplier);
}

void PileView::UpdateLayout(float animationTimeMultiplier) {
  PileLayouter* layouter = GetPileLayouter();
  if (!layouter) return;
  layouter->SortSiblings(cardViews);
  layouter->UpdateLayout(cardViews, animationTimeMultiplier);
}

float PileView::GetCardAnimationTime() const {
  const PileLayouter* layouter = GetPileLayouter();
  return layouter ? layouter->GetAnimationTime() : 0;
}

PileLayouter* PileView::GetPileLayouter() const {
  auto* layouter = GetNode().Get<PileLayouter>();
  if (layouter) layouter->SetCardContainer(GetCardContainer());
  return layouter;
}

}  // namespace match
