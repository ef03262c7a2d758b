#include "match/piles/pile_card_view.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <limits>

#include "engine/motion/node_tweens.h"

namespace match {

using engine::Ease;
using engine::Tween;
using engine::Vec2;

namespace {

bool IsAbout(float a, float b) {
  const float tolerance =
      std::max(0.000001f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
  return std::abs(b - a) < tolerance;
}

}  // namespace

void CardViewTransformValues::Set(Vec2 position, float degrees, const engine::Node* container, float size) {
  x = position.x;
  y = position.y;
  rotation = degrees;
  scale = size;
  parent = container;
}

bool CardViewTransformValues::NeedsRepositioning(Vec2 position, float degrees, const engine::Node* container,
                                                 float size) const {
  return parent != container || !IsAbout(x, position.x) || !IsAbout(y, position.y) || !IsAbout(rotation, degrees) ||
         !IsAbout(scale, size);
}

void PileCardView::Initialize(int newId, engine::Sprite* backSideSprite) {
  id = newId;
  ResetRankAndSuit();
  backSide = backSideSprite;
  UpdateCardView(false, true);
  ShowName();
}

void PileCardView::Reset() {
  id = Undefined;
  ResetRankAndSuit();
  UpdateCardView(false);
  ShowName();
}

void PileCardView::SetFrontCardValues(int newSuit, int newRank, engine::Sprite* frontSideSprite) {
  suit = newSuit;
  rank = newRank;
  frontSide = frontSideSprite;
  ShowName();
}

void PileCardView::SetBackCardValues(int newSuit, int newRank) {
  suit = newSuit;
  rank = newRank;
  forceFaceDown = true;
  ShowName();
}

void PileCardView::ShowName() {
  GetNode().SetName(IsObfuscated() ? std::to_string(id)
                                   : fmt::format("{}{}_{}", GetSuitString(suit), GetRankString(rank), id));
}

void PileCardView::UpdateSprites(engine::Sprite* backSideSprite, engine::Sprite* frontSideSprite) {
  backSide = backSideSprite;
  frontSide = frontSideSprite;
  UpdateCardView(false, true);
}

void PileCardView::UpdateCardView(bool animate, bool forceUpdate) {
  const bool showBack = forceFaceDown || IsObfuscated();
  if (showBack != IsFaceDown() || forceUpdate) ShowSide(showBack, animate);
}

void PileCardView::Hide(bool hide) {
  isHidden = hide;
  GetNode().SetActive(!hide);
}

void PileCardView::SetInteractable(bool interactable) {
  engine::GroupOf(GetNode()).BlocksRaycasts = interactable;
}

void PileCardView::SetSelected(bool selected) {
  isSelected = selected;
  SetRaised(selected);
}

void PileCardView::SetRaised(bool raised) {
  if (raised == isRaised) return;
  isRaised = raised;
  elevation.Kill();
  elevation = engine::MoveYTo(*CardWrapper, GetElevation(), raised ? 0.2f : 0.1f)
                  .SetEase(raised ? Ease::OutBack : Ease::OutCirc);
}

void PileCardView::SetDragging(bool dragging) {
  isDragging = dragging;
  SetShadowType(dragging ? ShadowType::Dragged : ShadowType::Default);
  // A card that is caught in flight must not fly on.
  if (dragging) StopMoving();
}

void PileCardView::StopMoving() {
  TableCard::StopMoving();
  hiding.Kill();
}

void PileCardView::HideAfter(float seconds) {
  hiding.Kill();
  hiding = Tween(*this, seconds, []() -> Tween::Show { return [](float) {}; });
  hiding.OnComplete([this] { Hide(true); });
}

void PileCardView::JumpTo(Vec2 worldPosition) {
  constexpr float Duration = 0.12f;
  glide.Kill();
  const Vec2 shown = Picture->GetPosition();
  GetNode().SetPosition(worldPosition);
  Picture->SetPosition(shown);
  glide = engine::MoveTo(*Picture, {}, Duration);
}

}  // namespace match
