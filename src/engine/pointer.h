#pragma once

#include <optional>

#include "engine/nodes/geometry.h"
#include "engine/nodes/handle.h"
#include "engine/nodes/node.h"

namespace engine {

class Stage;

// Where a press, a move or a release happened, in the stage's canvas units. May be kept, reused or made by hand.
struct PointerEvent {
  Vec2 Position;
  Vec2 PressPosition;
  // Since the last event.
  Vec2 Delta;
  // The press was broken off, as when the window lost the focus: the player has not decided anything.
  bool IsCancelled = false;
  // The press is the second click of a double click.
  bool IsDoubleClick = false;
};

// A component that is told of presses on its node and on the nodes below it.
class PointerTarget {
 public:
  virtual ~PointerTarget() = default;
  virtual void OnPointerDown(const PointerEvent&) {}
  // Also when the pointer is released outside the node, or when a drag begins.
  virtual void OnPointerUp(const PointerEvent&) {}
  // Pressed and released here, without a drag in between.
  virtual void OnClick(const PointerEvent&) {}
  // A click here spends something that the player can't get back.
  virtual bool IsCostly() const { return false; }
};

// A component that takes drags which begin on its node or in it.
class DragTarget {
 public:
  virtual ~DragTarget() = default;
  // False leaves the drag to the next target further out.
  virtual bool OnDragBegin(const PointerEvent&) { return true; }
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnDragEnd(const PointerEvent&) {}
};

// A component that reacts to the mouse wheel.
class WheelTarget {
 public:
  virtual ~WheelTarget() = default;
  virtual void OnWheel(Vec2 steps) = 0;
};

// The one pointer of the app: mouse or first finger. Finds the target, and tells press, click and drag apart.
class Pointer {
 public:
  explicit Pointer(Stage& pointerStage) : stage(pointerStage) {}

  // The second click of a double click is meant for what the first one hit. If something else is there now, that click
  // is ignored: a player who closed a popup that way doesn't want what was behind it, and one who opened a question has
  // not read it yet. False for an ignored click.
  bool Press(Vec2 position, bool isDoubleClick = false);
  void Move(Vec2 position);
  void Release(Vec2 position);
  void TurnWheel(Vec2 steps);
  // Ends a press without a click, as when the window loses the focus.
  void Cancel();

  // The target of a click there; null when there is none.
  const PointerTarget* FindTargetAt(Vec2 position) const;
  Vec2 GetPosition() const { return current.Position; }
  Vec2 GetPressPosition() const { return current.PressPosition; }

  // In canvas units; a shorter move is still a click.
  static constexpr float DragThreshold = 16;
  // A trembling hand may move this far on a list and still click, as long as nothing takes the drag.
  static constexpr float LongestTremble = 40;

 private:
  // The nearest component of a kind on the hit node or its ancestors. What is behind the hit node gets nothing.
  template <class Target>
  Target* FindTarget(Node* hit, Handle<Node>* holder = nullptr) const;
  void BeginDrag();
  // Offers it to the targets from the touched node outwards, until one takes it. Null when none does.
  DragTarget* OfferDrag(Node* touched);
  // Whether the last press would hit something else now. If it hit nothing, the player probably clicked before his
  // target had opened: then this is false, unless a click on the new target spends something.
  bool HasTargetChanged() const;
  // A swipe over a list is not meant for its buttons, even if the list doesn't scroll that way.
  bool IsSwipe() const;

  Stage& stage;
  PointerEvent current;
  bool pressed = false;
  bool dragged = false;
  // The last press hit a target.
  bool hasHit = false;
  // A drag goes to it even if it has moved away since: a touched card rises.
  Handle<Node> touchedNode;
  Handle<Node> pressNode;
  PointerTarget* pressTarget = nullptr;
  Handle<Node> dragNode;
  DragTarget* dragTarget = nullptr;
};

}  // namespace engine
