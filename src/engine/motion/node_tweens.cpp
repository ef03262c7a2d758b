#include "engine/motion/node_tweens.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Owns the tweens of its node.
class Motion final : public Component {};

template <class T, class Get, class Set>
Tween TweenNode(Node& node, Get get, Set set, T to, float seconds) {
  return TweenValue(
      MotionOf(node), [&node, get] { return get(node); }, [&node, set](T value) { set(node, value); }, to, seconds);
}

float ShortWay(float from, float to) {
  return std::remainder(to - from, 360.0f);
}

// The strength of a punch after a share of its time: beats that weaken to nothing.
float PunchStrength(float share, int beats, float elasticity) {
  if (share >= 1) return 0;
  const float beat = share * static_cast<float>(beats);
  const float swing = std::sin(beat * 3.14159265f) * (1 - share);
  return swing >= 0 ? swing : swing * elasticity;
}

}  // namespace

const base::Owner& MotionOf(Node& node) {
  Motion* motion = node.Get<Motion>();
  return motion ? *motion : node.Add<Motion>();
}

void KillTweens(Node& node) {
  if (Motion* motion = node.Get<Motion>()) KillTweens(*motion);
}

Tween MoveTo(Node& node, Vec2 localPosition, float seconds) {
  return TweenNode(
      node, [](Node& moved) { return moved.GetLocalPosition(); },
      [](Node& moved, Vec2 place) { moved.SetLocalPosition(place); }, localPosition, seconds);
}

Tween MoveXTo(Node& node, float localX, float seconds) {
  return TweenNode(
      node, [](Node& moved) { return moved.GetLocalPosition().x; },
      [](Node& moved, float x) { moved.SetLocalPosition({x, moved.GetLocalPosition().y}); }, localX, seconds);
}

Tween MoveYTo(Node& node, float localY, float seconds) {
  return TweenNode(
      node, [](Node& moved) { return moved.GetLocalPosition().y; },
      [](Node& moved, float y) { moved.SetLocalPosition({moved.GetLocalPosition().x, y}); }, localY, seconds);
}

Tween MoveAnchoredTo(Node& node, Vec2 anchoredPosition, float seconds) {
  return TweenNode(
      node, [](Node& moved) { return moved.GetAnchoredPosition(); },
      [](Node& moved, Vec2 place) { moved.SetAnchoredPosition(place); }, anchoredPosition, seconds);
}

Tween MoveInWorldTo(Node& node, Vec2 position, float seconds) {
  return TweenNode(
      node, [](Node& moved) { return moved.GetPosition(); }, [](Node& moved, Vec2 place) { moved.SetPosition(place); },
      position, seconds);
}

Tween JumpTo(Node& node, Vec2 localPosition, float power, int jumps, float seconds) {
  return Tween(MotionOf(node), seconds, [&node, localPosition, power, jumps]() -> Tween::Show {
    return [&node, localPosition, power, jumps, from = node.GetLocalPosition()](float share) {
      const float jump = share * static_cast<float>(jumps);
      const float inJump = jump - std::floor(jump);
      node.SetLocalPosition(Between(from, localPosition, share) + Vec2{0, power * 4 * inJump * (1 - inJump)});
    };
  });
}

Tween RotateTo(Node& node, float degrees, float seconds) {
  return Tween(MotionOf(node), seconds, [&node, degrees]() -> Tween::Show {
    return [&node, degrees, way = ShortWay(node.GetRotation(), degrees)](float share) {
      node.SetRotation(degrees - way * (1 - share));
    };
  });
}

Tween RotateBy(Node& node, float degrees, float seconds) {
  return Tween(MotionOf(node), seconds, [&node, degrees]() -> Tween::Show {
    return [&node, degrees, from = node.GetRotation()](float share) { node.SetRotation(from + degrees * share); };
  });
}

Tween ScaleTo(Node& node, float scale, float seconds) {
  return ScaleTo(node, Vec2{scale, scale}, seconds);
}

Tween ScaleTo(Node& node, Vec2 scale, float seconds) {
  return TweenNode(
      node, [](Node& scaled) { return scaled.GetScale(); }, [](Node& scaled, Vec2 value) { scaled.SetScale(value); },
      scale, seconds);
}

Tween ScaleXTo(Node& node, float scale, float seconds) {
  return TweenNode(
      node, [](Node& scaled) { return scaled.GetScale().x; },
      [](Node& scaled, float x) { scaled.SetScale({x, scaled.GetScale().y}); }, scale, seconds);
}

Tween PunchScale(Node& node, Vec2 punch, float seconds, int vibrato, float elasticity) {
  const int beats = std::max(2, static_cast<int>(std::lround(static_cast<float>(vibrato) * seconds)));
  return Tween(MotionOf(node), seconds, [&node, punch, beats, elasticity]() -> Tween::Show {
    return [&node, punch, beats, elasticity, from = node.GetScale()](float share) {
      node.SetScale(from + punch * PunchStrength(share, beats, elasticity));
    };
  });
}

Tween FadeTo(Graphic& graphic, float alpha, float seconds) {
  return TweenValue(
      graphic, [&graphic] { return static_cast<float>(graphic.GetColor().a) / 255; },
      [&graphic](float value) { graphic.SetAlpha(value); }, alpha, seconds);
}

Tween FadeTo(CanvasGroup& group, float alpha, float seconds) {
  return TweenValue(
      group, [&group] { return group.Alpha; }, [&group](float value) { group.Alpha = value; }, alpha, seconds);
}

}  // namespace engine
