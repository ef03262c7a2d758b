#pragma once

#include "engine/drawing/graphic.h"
#include "engine/motion/tween.h"
#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"

namespace engine {

// Tweens of a node's place and of what it shows. They die with the node.

// Whose they are, for KillTweens() and for a Sequence about one node.
const base::Owner& MotionOf(Node& node);
void KillTweens(Node& node);

Tween MoveTo(Node& node, Vec2 localPosition, float seconds);
Tween MoveXTo(Node& node, float localX, float seconds);
Tween MoveYTo(Node& node, float localY, float seconds);
Tween MoveAnchoredTo(Node& node, Vec2 anchoredPosition, float seconds);
// To a place of the stage, also when the parent moves meanwhile.
Tween MoveInWorldTo(Node& node, Vec2 position, float seconds);
// In arcs `power` high, in the direction of y.
Tween JumpTo(Node& node, Vec2 localPosition, float power, int jumps, float seconds);

// The short way round.
Tween RotateTo(Node& node, float degrees, float seconds);
// On from the present angle, any number of turns.
Tween RotateBy(Node& node, float degrees, float seconds);

Tween ScaleTo(Node& node, float scale, float seconds);
Tween ScaleTo(Node& node, Vec2 scale, float seconds);
Tween ScaleXTo(Node& node, float scale, float seconds);
// Beats towards the scale plus `punch` and back, `vibrato` times a second and ever weaker. Elasticity is how far it
// swings to the other side: 0 not at all, 1 as far.
Tween PunchScale(Node& node, Vec2 punch, float seconds, int vibrato = 10, float elasticity = 1);

Tween FadeTo(Graphic& graphic, float alpha, float seconds);
Tween FadeTo(CanvasGroup& group, float alpha, float seconds);

}  // namespace engine
