#include "match/cards/card_view.h"

#include <cmath>
#include <fmt/format.h>
#include <numbers>

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace match {
namespace {

using engine::Between;
using engine::Tween;
using engine::Vec2;

constexpr float TurnDuration = 0.28f;
// In canvas units. Shorter flights stay lower.
constexpr float ArcHeight = 40;
constexpr float HighestFlight = 600;
// How much larger a card looks at the top of its way, and how much further its shadow falls.
constexpr float Nearness = 0.08f;
constexpr float HighNearness = 0.5f;
constexpr float ShadowDropInFlight = 12;
// What is left of the glow of a card that may not be played.
constexpr float DarkGlow = 0.25f;

float ShadowDropOf(CardView::ShadowType type) {
  switch (type) {
    case CardView::ShadowType::Dragged:
      return 14;
    case CardView::ShadowType::OnStack:
      return 2;
    default:
      return 6;
  }
}

}  // namespace

void CardView::Configure(engine::Attributes& attributes) {
  darkColor = attributes.GetColor("dark", darkColor);
}

void CardView::RefreshView(ShadowType type) {
  GetNode().SetActive(IsVisible);
  shadowType = type;
  SetHeight(height);
  if (ShowsBack() == backIsShown || !IsVisible) {
    ShowSide();
  } else if (!turn.IsActive()) {
    TurnOver();
  }
}

void CardView::RefreshDeckAsset(const interfaces::DeckSprites& deckSprites) {
  sprites = &deckSprites;
  ShadowImage->SetSprite(sprites->Shadow);
  GlowImage->SetSprite(sprites->GlowBackground);
  RefreshView(shadowType);
}

void CardView::ShowSide() {
  backIsShown = ShowsBack();
  GlowImage->GetNode().SetActive(!backIsShown && IsGlowing);
  const bool isDark = !backIsShown && DarkenOnIllegalMove && !IsLegalMove;
  CardImage->SetColor(isDark ? darkColor : engine::Color{});
  GlowImage->SetColor(isDark ? darkColor.WithAlpha(DarkGlow) : engine::Color{});
  if (!sprites) return;
  engine::Sprite* picture = backIsShown ? sprites->BackCard : sprites->FrontCards.at(static_cast<std::size_t>(Id));
  CardImage->SetSprite(picture);
  const std::string name = picture ? picture->GetName() : "";
  GetNode().SetName(backIsShown ? name : fmt::format("{} ({})", name, Id));
}

void CardView::TurnOver() {
  turn = Tween(*this, TurnDuration, [this]() -> Tween::Show {
    return [this](float share) {
      if (share >= 0.5f && backIsShown != ShowsBack()) ShowSide();
      Faces->SetScale({std::abs(std::cos(share * std::numbers::pi_v<float>)), 1});
    };
  });
  turn.SetEase(engine::Ease::InOutSine).OnComplete([this] {
    // It may have been turned back meanwhile.
    if (backIsShown != ShowsBack()) TurnOver();
  });
}

void CardView::SetHeight(float newHeight) {
  height = newHeight;
  // The lamp hangs above the table, however the card lies.
  const float drop = ShadowDropOf(shadowType) + ShadowDropInFlight * height;
  ShadowImage->GetNode().SetLocalPosition(engine::Matrix::Of({}, -GetNode().GetWorldRotation(), {1, 1}) *
                                          Vec2{0, -drop});
}

void CardView::PutInto(engine::Node& container) {
  movement.Kill();
  target.reset();
  GetNode().SetParent(container, engine::Keep::World);
  GetNode().SetAsLastSibling();
}

void CardView::MoveTo(const CardPose& pose, float seconds, std::function<void()> arrived) {
  if (seconds > 0 && target == pose) return;
  target = pose;
  movement.Kill();
  engine::Node& node = GetNode();
  if (seconds <= 0) {
    turn.Complete();
    node.SetLocalPosition(pose.Position);
    node.SetRotation(pose.Rotation);
    node.SetScale(pose.Scale);
    SetHeight(0);
    if (arrived) arrived();
    return;
  }
  movement = Tween(*this, seconds, [this, &node, pose]() -> Tween::Show {
    const CardPose from{node.GetLocalPosition(), node.GetRotation(), node.GetScale().x};
    const float turned = std::remainder(pose.Rotation - from.Rotation, 360.0f);
    const float units = node.GetParent()->GetWorldMatrix().Scale().x;
    const float top = std::min(engine::Length(pose.Position - from.Position) * units / HighestFlight, 1.0f);
    const float nearness = FliesHigh ? HighNearness : Nearness * top;
    return [this, &node, pose, from, turned, units, top, nearness, startHeight = height](float share) {
      const float way = FliesHigh ? share * share : share;
      const float lift = 4 * way * (1 - way);
      const float rise = top * lift;
      node.SetLocalPosition(Between(from.Position, pose.Position, share) + Vec2{0, rise * ArcHeight / units});
      node.SetRotation(pose.Rotation - turned * (1 - share));
      node.SetScale(Between(from.Scale, pose.Scale, share) * (1 + nearness * lift));
      SetHeight(std::max(rise, startHeight * (1 - share)));
    };
  });
  movement.SetEase(engine::Ease::InSine).OnComplete(std::move(arrived));
}

}  // namespace match
