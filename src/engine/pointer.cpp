#include "engine/pointer.h"

#include "engine/stage.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/scroll_view.h"

namespace engine {

template <class Target>
Target* Pointer::FindTarget(Node* hit, Handle<Node>* holder) const {
  for (Node* node = hit; node; node = node->GetParent()) {
    auto* component = node->Get<Target>();
    if (!component || !dynamic_cast<Component*>(component)->IsActiveAndEnabled()) continue;
    if (holder) *holder = node;
    return component;
  }
  return nullptr;
}

bool Pointer::HasTargetChanged() const {
  Handle<Node> there;
  const auto* target = FindTarget<PointerTarget>(stage.RaycastFront(current.PressPosition).node, &there);
  if (there.Get() == pressNode.Get()) return false;
  return hasHit || (target && target->IsCostly());
}

bool Pointer::IsSwipe() const {
  return Length(current.Position - current.PressPosition) > LongestTremble &&
         FindTarget<ScrollView>(touchedNode.Get()) != nullptr;
}

const PointerTarget* Pointer::FindTargetAt(Vec2 position) const {
  return FindTarget<PointerTarget>(stage.RaycastFront(position).node);
}

bool Pointer::Press(Vec2 position, bool isDoubleClick) {
  if (pressed || (isDoubleClick && !dragged && HasTargetChanged())) return false;
  pressed = true;
  dragged = false;
  current = {.Position = position, .PressPosition = position, .IsDoubleClick = isDoubleClick};
  touchedNode = stage.RaycastFront(position).node;
  pressNode = {};
  pressTarget = FindTarget<PointerTarget>(touchedNode.Get(), &pressNode);
  hasHit = pressTarget != nullptr;
  // A press that stops a scrolling list is not meant for the row beneath it.
  if (auto* const list = FindTarget<ScrollView>(touchedNode.Get()); list && list->Stop()) pressTarget = nullptr;
  // A press outside the input field ends typing.
  if (dynamic_cast<TypingTarget*>(pressTarget) != stage.GetTypingTarget()) stage.SetTypingTarget(nullptr);
  if (pressTarget) pressTarget->OnPointerDown(current);
  return true;
}

DragTarget* Pointer::OfferDrag(Node* touched) {
  for (Node* node = touched; node; node = node->GetParent()) {
    auto* target = node->Get<DragTarget>();
    if (!target || !dynamic_cast<Component*>(target)->IsActiveAndEnabled() || !target->OnDragBegin(current)) continue;
    dragNode = node;
    return target;
  }
  return nullptr;
}

void Pointer::BeginDrag() {
  dragged = true;
  dragTarget = OfferDrag(touchedNode.Get());
  // The press may have moved the touched node out of the pressed one, as when a card is drawn from its pile. Then
  // the pile is asked as well.
  if (!dragTarget) dragTarget = OfferDrag(pressNode.Get());
  // A drag that a target takes is no longer a click.
  if (!dragTarget || !pressTarget) return;
  if (pressNode) pressTarget->OnPointerUp(current);
  pressTarget = nullptr;
}

void Pointer::Move(Vec2 position) {
  current.Delta = position - current.Position;
  current.Position = position;
  if (!pressed) return;
  if (!dragged && Length(position - current.PressPosition) >= DragThreshold) BeginDrag();
  if (dragTarget && dragNode) dragTarget->OnDrag(current);
}

void Pointer::Release(Vec2 position) {
  if (!pressed) return;
  pressed = false;
  current.Delta = position - current.Position;
  current.Position = position;
  DragTarget* const endedDrag = std::exchange(dragTarget, nullptr);
  // A drag that no target took was a click by a trembling hand.
  dragged = endedDrag != nullptr;
  if (endedDrag && dragNode) endedDrag->OnDragEnd(current);
  PointerTarget* const released = std::exchange(pressTarget, nullptr);
  if (!released || !pressNode) return;
  const bool isClick = FindTargetAt(position) == released && !IsSwipe();
  released->OnPointerUp(current);
  if (isClick && pressNode) released->OnClick(current);
}

void Pointer::Cancel() {
  if (!pressed) return;
  pressed = false;
  current.IsCancelled = true;
  DragTarget* const endedDrag = std::exchange(dragTarget, nullptr);
  if (endedDrag && dragNode) endedDrag->OnDragEnd(current);
  PointerTarget* const released = std::exchange(pressTarget, nullptr);
  if (released && pressNode) released->OnPointerUp(current);
}

void Pointer::TurnWheel(Vec2 steps) {
  if (auto* target = FindTarget<WheelTarget>(stage.RaycastFront(current.Position).node)) target->OnWheel(steps);
}

}  // namespace engine
