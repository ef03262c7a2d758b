#include "match/table_card.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/node_tweens.h"

namespace match {

using engine::Between;
using engine::Ease;
using engine::Eased;
using engine::Tween;
using engine::Vec2;

namespace {

constexpr float FlipTime = 0.25f;
constexpr float NarrowestInFlip = 0.15f;

// In canvas units. A card that flies from the hand to the middle of the table rises to the full height; one that only
// makes room stays low.
constexpr float ArcHeight = 40;
constexpr float LengthOfThrow = 420;
// How much larger a card looks at the top of its way, and how much further its shadow falls.
constexpr float Growth = 0.11f;
constexpr float HighGrowth = 0.5f;
constexpr float ShadowDropInFlight = 12;

float ShadowDropOf(TableCard::ShadowType type) {
  switch (type) {
    case TableCard::ShadowType::Dragged:
      return 14;
    case TableCard::ShadowType::OnStack:
      return 2;
    default:
      return 6;
  }
}

}  // namespace

void TableCard::ShowSide(bool isBack, bool turnsOver) {
  if (std::exchange(isFaceDown, isBack) != isBack && turnsOver) return TurnOver();
  if (!turnsOver) {
    closing.Kill();
    opening.Kill();
    CardWrapper->SetScale(1);
  }
  if (!closing.IsActive()) DrawSide();
}

void TableCard::TurnOver() {
  closing.Kill();
  opening.Kill();
  closing = engine::ScaleXTo(*CardWrapper, NarrowestInFlip, FlipTime / 2).SetEase(Ease::InQuad).OnComplete([this] {
    DrawSide();
    opening = engine::ScaleXTo(*CardWrapper, 1, FlipTime / 2);
  });
}

void TableCard::FlyTo(const CardPose& pose, const CardFlight& flight, std::function<void()> arrived) {
  StopMoving();
  movement = Tween(*this, flight.Seconds, [this, pose, flight]() -> Tween::Show {
    engine::Node& node = GetNode();
    const Vec2 from = node.GetLocalPosition();
    const float units = node.GetParent()->GetWorldMatrix().Scale().x;
    const float length = std::min(engine::Length(pose.Position - from) * units / LengthOfThrow, 1.0f);
    const float top = length * length;
    return [=, this, &node, align = Align(pose), startHeight = height](float time) {
      const float way = Eased(flight.Ease, time);
      const float climb = flight.IsHigh ? way * way : way;
      const float lift = 4 * climb * (1 - climb);
      height = std::max(top * lift, startHeight * (1 - way));
      align(Eased(flight.TurnEase, time));
      node.SetScale(node.GetScale().x * (1 + (flight.IsHigh ? HighGrowth : Growth * top) * lift));
      node.SetLocalPosition(Between(from, pose.Position, way) + Vec2{0, top * lift * ArcHeight / units});
    };
  });
  movement.SetEase(Ease::Linear).SetDelay(flight.Delay).OnComplete(std::move(arrived));
}

void TableCard::PlaceAt(const CardPose& pose) {
  StopMoving();
  height = 0;
  GetNode().SetLocalPosition(pose.Position);
  Align(pose)(1);
}

void TableCard::Straighten(const CardPose& pose, float seconds, float delay) {
  StopMoving();
  movement = Tween(*this, seconds, [this, pose] { return Align(pose); });
  movement.SetDelay(delay);
}

Tween::Show TableCard::Align(const CardPose& pose) {
  engine::Node& node = GetNode();
  const float turned = std::remainder(pose.Rotation - node.GetRotation(), 360.0f);
  return [this, &node, pose, turned, scale = node.GetScale().x](float share) {
    node.SetRotation(pose.Rotation - turned * (1 - share));
    node.SetScale(Between(scale, pose.Scale, share));
    DropShadow();
  };
}

void TableCard::SetShadowType(ShadowType type) {
  shadowType = type;
  DropShadow();
}

void TableCard::DropShadow() {
  // The shadow falls towards the bottom of the screen, however the card is turned.
  const float drop = ShadowDropOf(shadowType) + ShadowDropInFlight * height;
  ShadowImage->GetNode().SetLocalPosition(engine::Matrix::Of({}, -GetNode().GetWorldRotation(), {1, 1}) *
                                          Vec2{0, -drop});
}

}  // namespace match
