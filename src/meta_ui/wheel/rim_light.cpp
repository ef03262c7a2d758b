#include "meta_ui/wheel/rim_light.h"

#include <cmath>
#include <numbers>

#include "engine/nodes/node.h"
#include "engine/stage.h"

namespace meta_ui {

using engine::Vec2;

namespace {

// How far the light reaches beyond the button, and along its rim.
constexpr float Width = 7;
constexpr float Reach = 130;
// The radius of the button's corners.
constexpr float Corner = 28;
constexpr engine::Color Warm{255, 240, 200};

// From the middle of a rectangle with round corners to its edge.
float DistanceToEdge(Vec2 direction, Vec2 halfSize, float corner) {
  const Vec2 way{std::abs(direction.x), std::abs(direction.y)};
  const float straight = std::min(halfSize.x / way.x, halfSize.y / way.y);
  const Vec2 center = halfSize - Vec2{corner, corner};
  if (way.x * straight <= center.x || way.y * straight <= center.y) return straight;
  const float along = way.x * center.x + way.y * center.y;
  return along + std::sqrt(along * along - center.x * center.x - center.y * center.y + corner * corner);
}

}  // namespace

void RimLight::Draw(engine::Painter& painter) {
  constexpr int Slices = 360;
  constexpr float SliceAngle = std::numbers::pi_v<float> / Slices;
  const float turned = GetNode().GetRotation() * std::numbers::pi_v<float> / 180;
  const Vec2 halfSize = GetNode().GetParent()->GetSize() * 0.5f + Vec2{Width, Width};
  const auto edgeAt = [&](float angle) {
    const Vec2 direction{std::cos(angle + turned), std::sin(angle + turned)};
    return Vec2{std::cos(angle), std::sin(angle)} * DistanceToEdge(direction, halfSize, Corner + Width);
  };
  const engine::Region white = GetStage().GetSprites().GetAtlas().White();
  const Vec2 brightest = edgeAt(0);
  for (int slice = -Slices / 2; slice < Slices / 2; ++slice) {
    const Vec2 from = edgeAt(SliceAngle * static_cast<float>(slice));
    const Vec2 to = edgeAt(SliceAngle * static_cast<float>(slice + 1));
    const float strength = 1 - Length((from + to) * 0.5f - brightest) / Reach;
    if (strength <= 0) continue;
    const engine::Painter::Point corners[] = {
        {{}, white.left, white.top}, {from, white.left, white.top}, {to, white.left, white.top}};
    painter.DrawShape(white.texture, corners, Warm.WithAlpha(strength));
  }
}

}  // namespace meta_ui
