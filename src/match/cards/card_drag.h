#pragma once

#include "engine/pointer.h"
#include "match/cards/card_view.h"

namespace match {

// A location that reacts to the finger. The table tells it of every press, movement and release, even those that
// concern others.
class TouchTarget {
 public:
  virtual ~TouchTarget() = default;
  virtual void OnTouchBegan(const engine::PointerEvent& event) = 0;
  virtual void OnTouchMoved(const engine::PointerEvent& event) = 0;
  virtual void OnTouchEnded(const engine::PointerEvent& event) = 0;
};

// Whether the finger moves fast enough to throw a card. `delta` is its movement since the last frame.
bool IsFlick(const engine::Stage& stage, engine::Vec2 delta, float dotsPerInch);

// A card under the finger. It glides until it floats above the finger, upright and a little larger.
class CardDrag {
 public:
  explicit CardDrag(const base::Owner& dragOwner) : owner(dragOwner) {}

  CardView* GetCard() const { return card; }
  void Start(CardView& draggedCard, engine::Vec2 finger);
  void Follow(engine::Vec2 finger);
  // The card stays where it is, until its location lays it out.
  void Stop();

 private:
  void Place();

  const base::Owner& owner;
  CardView* card = nullptr;
  engine::Vec2 fingerPlace;
  // From the card to the finger.
  engine::Vec2 offset;
  engine::Tween glide;
};

}  // namespace match
