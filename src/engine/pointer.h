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
  // The press was broken off, as when the app loses its window: whoever releases now has not decided anything.
  bool IsCancelled = false;
  // The press is the second click of a double click.
  bool IsDoubleClick = false;
};

// A component that wants to know of presses on its node and on what lies in it.
class PointerTarget {
 public:
  virtual ~PointerTarget() = default;
  virtual void OnPointerDown(const PointerEvent&) {}
  // Also when the pointer left before, or a drag began.
  virtual void OnPointerUp(const PointerEvent&) {}
  // Pressed and released here, without a drag between.
  virtual void OnClick(const PointerEvent&) {}
  // A click here spends something, and nothing gives it back.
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

// A component that the mouse wheel turns.
class WheelTarget {
 public:
  virtual ~WheelTarget() = default;
  virtual void OnWheel(Vec2 steps) = 0;
};

// The one pointer of the app: mouse or first finger. Finds who is meant and tells press, click and drag apart.
class Pointer {
 public:
  explicit Pointer(Stage& pointerStage) : stage(pointerStage) {}

  // The second click of a double click means what the first has hit. If something else lies there now, it goes nowhere:
  // who closes a popup that way does not want what lay below it, and who opens a question has not read it yet.
  // False for such a click.
  bool Press(Vec2 position, bool isDoubleClick = false);
  void Move(Vec2 position);
  void Release(Vec2 position);
  void Turn(Vec2 steps);
  // Ends a press without a click, as when the app loses its window.
  void Cancel();

  // Who would get a click there.
  const PointerTarget* FindTargetAt(Vec2 position) const;
  Vec2 GetPosition() const { return current.Position; }
  Vec2 GetPressPosition() const { return current.PressPosition; }

  // In canvas units; a shorter way is still a click.
  static constexpr float DragThreshold = 16;
  // A hand that trembles may take a click so far, where nobody takes the drag.
  static constexpr float LongestTremble = 40;

 private:
  // The nearest component of a kind on the hit node or around it. The front-most hit decides: what lies behind it
  // gets nothing.
  template <class Target>
  Target* FindTarget(Node* hit, Handle<Node>* holder = nullptr) const;
  void BeginDrag();
  // To the nearest who takes it, from the touched node outwards.
  DragTarget* OfferDrag(Node* touched);
  // Whether something else lies where the last press was. Who hit nothing was a little too early for a question that
  // opened, and means it: he is only kept from what costs something.
  bool HasTargetChanged() const;
  // Who moves his finger over a list means none of its buttons, also where it doesn't scroll that way.
  bool IsSwipe() const;

  Stage& stage;
  PointerEvent current;
  bool pressed = false;
  bool dragged = false;
  // The last press went to somebody.
  bool hasHit = false;
  // A drag is meant for it, though it may have moved away since: a card that is touched rises.
  Handle<Node> touchedNode;
  Handle<Node> pressNode;
  PointerTarget* pressTarget = nullptr;
  Handle<Node> dragNode;
  DragTarget* dragTarget = nullptr;
};

}  // namespace engine
