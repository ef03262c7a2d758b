#pragma once

#include "engine/drawing/graphic.h"
#include "engine/motion/tween.h"
#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"

namespace engine {

// Tweens of a node's place and of what it shows. They die with the node.

// The owner of all tweens that move this node. A Sequence that is made with it ends with KillTweens(), too.
const base::Owner& MotionOf(Node& node);
// Fades go on, since they belong to the graphic or group that they fade: KillTweens(*group) ends those.
void KillTweens(Node& node);

Tween MoveTo(Node& node, Vec2 localPosition, float seconds);
Tween MoveXTo(Node& node, float localX, float seconds);
Tween MoveYTo(Node& node, float localY, float seconds);
Tween MoveAnchoredTo(Node& node, Vec2 anchoredPosition, float seconds);
// To a place on the stage, even if the parent moves meanwhile.
Tween MoveInWorldTo(Node& node, Vec2 position, float seconds);
// In arcs `power` high, in the direction of y.
Tween JumpTo(Node& node, Vec2 localPosition, float power, int jumps, float seconds);

// The short way round.
Tween RotateTo(Node& node, float degrees, float seconds);
// From the present angle, by any number of turns.
Tween RotateBy(Node& node, float degrees, float seconds);

Tween ScaleTo(Node& node, float scale, float seconds);
Tween ScaleTo(Node& node, Vec2 scale, float seconds);
Tween ScaleXTo(Node& node, float scale, float seconds);
// Makes `vibrato` swings a second, ever weaker, in turn towards the scale plus `punch` and the other way. `elasticity`
// is how far it swings the other way: 0 not at all, 1 just as far.
Tween PunchScale(Node& node, Vec2 punch, float seconds, int vibrato = 10, float elasticity = 1);

Tween FadeTo(Graphic& graphic, float alpha, float seconds);
Tween FadeTo(CanvasGroup& group, float alpha, float seconds);

}  // namespace engine
