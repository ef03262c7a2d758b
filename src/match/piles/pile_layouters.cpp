#include "match/piles/pile_layouters.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/collections.h"
#include "engine/nodes/node.h"
#include "engine/views/attributes.h"
#include "match/piles/pile_view.h"

namespace match {

using engine::Vec2;

void PileLayouterDrag::UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) {
  PileLayouter::UpdateLayout(cardViews, animationTimeMultiplier);
  for (PileCardView* card : cardViews) MoveCardTo(*card, {}, 0, {.TimeMultiplier = animationTimeMultiplier});
}

void PileLayouterCardAmount::UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) {
  PileLayouter::UpdateLayout(cardViews, animationTimeMultiplier);
  for (PileCardView* card : cardViews) {
    MoveCardTo(*card, {}, 0, {.TimeMultiplier = animationTimeMultiplier, .HideOnComplete = true});
  }
  CardAmountTextfield->SetText(std::to_string(cardViews.size()));
  ShowPicture(std::any_of(cardViews.begin(), cardViews.end(), [](const auto* card) { return card->IsHidden(); }));
}

void PileLayouterStack::Configure(engine::Attributes& attributes) {
  PileLayouter::Configure(attributes);
  offsetPerCard = attributes.GetVec2("offset", offsetPerCard);
  maxAmountOfVisibleCards = static_cast<int>(attributes.Number("visible", -1));
}

void PileLayouterStack::UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) {
  PileLayouter::UpdateLayout(cardViews, animationTimeMultiplier);
  const int amount = static_cast<int>(cardViews.size());
  const int hidden = maxAmountOfVisibleCards < 0 ? 0 : std::max(0, amount - maxAmountOfVisibleCards);
  for (int index = 0; index < amount; ++index) {
    PileCardView& card = *cardViews[static_cast<std::size_t>(index)];
    if (index < hidden) {
      MoveCardTo(card, {}, 0, {.TimeMultiplier = 0, .HideOnComplete = true});
    } else {
      const Vec2 place = offsetPerCard * static_cast<float>(index - hidden);
      MoveCardTo(card, place, 0, {.TimeMultiplier = animationTimeMultiplier});
    }
  }
}

void PileLayouterHorizontal::Configure(engine::Attributes& attributes) {
  PileLayouter::Configure(attributes);
  maxOffsetPerCard = attributes.Number("widest-step", maxOffsetPerCard);
  narrowestStep = attributes.Number("narrowest-step", narrowestStep);
}

void PileLayouterHorizontal::UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) {
  PileLayouter::UpdateLayout(cardViews, animationTimeMultiplier);
  if (cardViews.empty()) return;
  if (!cardWidth) cardWidth = cardViews.front()->GetNode().GetSize().x;
  const float gaps = static_cast<float>(cardViews.size() - 1);
  const float width = GetCardContainer().GetSize().x;
  const float scale = std::min(width / (*cardWidth + narrowestStep * gaps), 1.0f);
  float step = gaps > 0 ? (width - *cardWidth * scale) / gaps : 0;
  if (maxOffsetPerCard >= 0) step = std::min(maxOffsetPerCard, step);
  float place = -gaps / 2;
  for (PileCardView* card : cardViews) {
    MoveCardTo(*card, {GetMiddle() + step * place++, 0}, 0,
               {.TimeMultiplier = animationTimeMultiplier, .Scale = scale});
  }
}

void PileLayouterDiscard::Configure(engine::Attributes& attributes) {
  PileLayouter::Configure(attributes);
  firstCardAccurate = attributes.Flag("first-straight", firstCardAccurate);
  positionRandomOffset = attributes.Number("shift", positionRandomOffset);
  rotationRandomOffset = attributes.Number("turn", rotationRandomOffset);
  maxAmountOfVisibleCards = static_cast<int>(attributes.Number("visible", -1));
}

void PileLayouterDiscard::UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) {
  PileLayouter::UpdateLayout(cardViews, animationTimeMultiplier);
  std::vector<int> laidOut;
  for (PileCardView* card : cardViews) {
    laidOut.push_back(card->GetId());
    const auto& known = cardViewsFromLastUpdate;
    const bool isKnown = base::Contains(known, card->GetId());
    // A card without a target isn't where it was laid: it may have been dragged.
    const bool liesHere = isKnown && card->TargetTransformValues.GetParent();
    if (liesHere && card->GetId() != PileCardView::Undefined) continue;
    const bool isStraight = firstCardAccurate && card == cardViews.front();
    const float x = isStraight ? 0 : Between(positionRandomOffset);
    const float y = isStraight ? 0 : Between(positionRandomOffset);
    const float rotation = isStraight ? 0 : Between(rotationRandomOffset);
    MoveCardTo(*card, {x, y}, rotation, {.TimeMultiplier = animationTimeMultiplier});
  }
  cardViewsFromLastUpdate = std::move(laidOut);
  HideCovered(cardViews);
}

void PileLayouterDiscard::OnCardTransitionComplete(PileCardView&) {
  if (const auto* pile = GetNode().Get<PileView>()) HideCovered(pile->GetCardViews());
}

void PileLayouterDiscard::HideCovered(const Cards& cardViews) const {
  if (maxAmountOfVisibleCards < 0) return;
  int resting = 0;
  for (auto card = cardViews.rbegin(); card != cardViews.rend(); ++card) {
    (*card)->Hide(resting >= maxAmountOfVisibleCards);
    if (!(*card)->IsMoving()) ++resting;
  }
}

void PileLayouterFan::Configure(engine::Attributes& attributes) {
  PileLayouter::Configure(attributes);
  fanRadius = attributes.Number("radius", fanRadius);
  fanRadiusOffsetSelected = attributes.Number("selected-offset", fanRadiusOffsetSelected);
  const auto angles = attributes.Numbers("angles", 2);
  if (!angles.empty()) {
    minAngleLimit = angles[0];
    maxAngleLimit = angles[1];
  }
  maxAngleBetweenCards = attributes.Number("widest-step", maxAngleBetweenCards);
  narrowestStep = attributes.Number("narrowest-step", narrowestStep);
  cardRotation = attributes.Number("card-rotation", cardRotation);
}

void PileLayouterFan::UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) {
  PileLayouter::UpdateLayout(cardViews, animationTimeMultiplier);
  const float range = maxAngleLimit - minAngleLimit;
  const bool isSingle = cardViews.size() == 1;
  const float gaps = std::max(static_cast<float>(cardViews.size()) - 1, 1.0f);
  const float step = std::copysign(std::min(maxAngleBetweenCards, std::abs(range / gaps)), range);
  const float room = fanRadius * std::abs(step) * std::numbers::pi_v<float> / 180;
  const float scale = room < narrowestStep ? room / narrowestStep : 1;
  const float turned = isSingle ? std::nearbyint(cardRotation / 10) * 10 : cardRotation;
  float angle = minAngleLimit + (isSingle ? range : range - step * gaps) / 2;
  for (PileCardView* card : cardViews) {
    const float radius = fanRadius + (card->IsSelected() ? fanRadiusOffsetSelected : 0);
    const Vec2 place = engine::Matrix::Of({}, angle, {1, 1}) * Vec2{0, radius};
    MoveCardTo(*card, place, turned + angle,
               {.TimeMultiplier = GetTimeMultiplier(animationTimeMultiplier), .Scale = scale});
    angle += step;
  }
}

}  // namespace match
