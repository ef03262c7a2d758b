#include "match/piles/pile_layouter.h"

#include "engine/nodes/node.h"
#include "match/piles/named_attribute.h"
#include "match/piles/pile_view.h"

namespace match {

void PileLayouter::Configure(engine::Attributes& attributes) {
  animationTime = attributes.Number("time", animationTime);
  easing = ReadNamed(attributes, "ease", easing);
}

void PileLayouter::OnEnabled() {
  if (const auto* pile = GetNode().Get<PileView>()) UpdateAmount(pile->GetCardViews());
}

void PileLayouter::SortSiblings(const Cards& cardViews) const {
  for (std::size_t index = 0; index < cardViews.size(); ++index) {
    engine::Node& card = cardViews[index]->GetNode();
    const auto& siblings = card.GetParent()->GetChildren();
    if (siblings.size() > index && siblings[index].get() != &card) card.SetSiblingIndex(index);
  }
}

void PileLayouter::UpdateLayout(const Cards& cardViews, float) {
  UpdateAmount(cardViews);
}

void PileLayouter::UpdateAmount(const Cards& cardViews) {
  if (!AmountCardsTextfield) return;
  AmountCardsTextfield->SetText(std::to_string(cardViews.size()));
  AmountCardsTextfield->GetNode().SetActive(!cardViews.empty());
}

void PileLayouter::MoveCardTo(PileCardView& cardView, engine::Vec2 position, float rotation, const Way& way) {
  const float seconds = animationTime * way.TimeMultiplier;
  const engine::Node* parent = cardView.GetNode().GetParent();
  const CardPose pose{position, rotation, way.Scale};
  const bool isNewPlace = cardView.TargetTransformValues.NeedsRepositioning(position, rotation, parent, way.Scale);
  cardView.TargetTransformValues.Set(position, rotation, parent, way.Scale);
  if (cardView.IsDragging()) {
    if (isNewPlace) cardView.Straighten(pose, seconds, way.Delay);
    return;
  }
  if (!way.HideOnComplete) cardView.Hide(false);
  if (seconds <= 0 || (pileLayouterSettings && pileLayouterSettings->MoveInstant)) {
    cardView.PlaceAt(pose);
    if (way.HideOnComplete) cardView.Hide(true);
    return;
  }
  if (isNewPlace) {
    cardView.FlyTo(pose, {seconds, way.Delay, easing}, [this, &cardView, hide = way.HideOnComplete] {
      if (hide) cardView.Hide(true);
      OnCardTransitionComplete(cardView);
    });
  } else if (way.HideOnComplete && !cardView.IsHidden()) {
    cardView.HideAfter(seconds + way.Delay);
  }
}

}  // namespace match
