#include "match/cards/card_drag.h"

#include <cmath>

#include "engine/stage.h"
#include "match/cards/card_location_container.h"

namespace match {

using engine::Vec2;

bool IsFlick(const engine::Stage& stage, Vec2 delta, float dotsPerInch) {
  constexpr float Threshold = 1.2f;
  const float pixels = engine::Length(stage.ToPixel(delta) - stage.ToPixel({}));
  return pixels * pixels / dotsPerInch > Threshold;
}

void CardDrag::Start(CardView& draggedCard, Vec2 finger) {
  constexpr float Duration = 0.3f;
  static constexpr float Scale = 1.1f;
  static constexpr Vec2 Floating{0, -0.7f * engine::Stage::UnitsPerWorldUnit};
  card = &draggedCard;
  card->IsDragged = true;
  card->PutInto(card->GetNode().GetInParents<CardLocationContainer>()->GetDragLayer());
  card->RefreshView(CardView::ShadowType::Dragged);
  fingerPlace = finger;
  engine::Node& node = card->GetNode();
  offset = finger - node.GetPosition();
  glide.Kill();
  glide = engine::Tween(owner, Duration, [this, &node]() -> engine::Tween::Show {
    return [this, &node, from = offset, degrees = std::remainder(node.GetRotation(), 360.0f),
            scale = node.GetScale().x](float share) {
      offset = engine::Between(from, Floating, share);
      node.SetRotation(degrees * (1 - share));
      node.SetScale(engine::Between(scale, Scale, share));
      Place();
    };
  });
}

void CardDrag::Follow(Vec2 finger) {
  fingerPlace = finger;
  if (card) Place();
}

void CardDrag::Place() {
  card->GetNode().SetPosition(fingerPlace - offset);
}

void CardDrag::Stop() {
  glide.Kill();
  if (card) card->IsDragged = false;
  card = nullptr;
}

}  // namespace match
