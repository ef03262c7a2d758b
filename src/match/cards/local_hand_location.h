#pragma once

#include "base/task.h"
#include "engine/motion/animator.h"
#include "match/cards/card_drag.h"
#include "match/cards/hand_location.h"
#include "match/cards/turn_call.h"
#include "platform/device_info.h"

namespace match {

// A short press on a card means to play it.
inline constexpr double MaxTapTime = 1;

// The player's own hand. A press lifts a card, and so does a finger that slides over the fan. A tap, a flick or a drag
// to a drop zone plays it, where the rules allow it.
class LocalHandLocation : public HandLocation, public TouchTarget {
 public:
  // flattest-flick="45": in degrees from straight up.
  void Configure(engine::Attributes& attributes);

  bool IsMyTurn() const { return isMyTurn; }
  void SetIsMyTurn(bool value);
  // Cards that may not be played are dark while `darken` is set.
  void ShowLegalCards(const std::function<bool(const CardView& card)>& isLegal, bool darken);
  void ResetDragAndSelect();

  void AddCard(CardView& card, bool instant, bool playSound) override;
  CardView* RemoveCard(int id, bool instant) override;
  std::vector<CardView*> RemoveAllCards() override;

  void OnTouchBegan(const engine::PointerEvent& event) override;
  void OnTouchMoved(const engine::PointerEvent& event) override;
  void OnTouchEnded(const engine::PointerEvent& event) override;

 protected:
  // The player wants this card there.
  virtual void PlayCard(int id, int location) = 0;
  // Where a tap plays to.
  virtual int GetTapLocation() const = 0;
  // A second click at the same place belongs to the first one for so long, in seconds from press to press.
  virtual double GetDoubleClickTime() const { return 0.6; }
  // The player wants to play a card that the rules don't allow.
  virtual void RefuseCard(int) {}
  // Shows the player that all wait for him, unless the hint is called off before.
  void HintAtTurn();
  void CancelHint() { hint.Stop(); }

 private:
  void SelectCard(CardView* card);
  void SelectCardAt(engine::Vec2 finger);
  // Rather than sliding along the fan.
  bool IsRising(engine::Vec2 finger);
  bool HasTurned(engine::Vec2 finger) const;
  void BeginStroke();
  bool IsPulledOut(const engine::PointerEvent& event) const;
  // Of a double click, which means one card. With it he may have taken the trick: then he leads again at once, and
  // another card lies there.
  bool IsSecondClick(engine::Vec2 finger) const;
  const DropZone* FindDropZone(engine::Vec2 finger) const;
  // Along the hand, to another card than the one that was touched.
  bool IsWipe(const engine::PointerEvent& event) const;
  // Neither on the hand nor on the cloth: he has thought better of it.
  bool IsLetGoBeside(const engine::PointerEvent& event) const;
  base::Routine ShowHint();

  engine::Child<engine::ClipPlayer> HighlightHandAnimation;
  BOOST_DESCRIBE_CLASS(LocalHandLocation, (HandLocation), (), (), (HighlightHandAnimation))

  bool isMyTurn = false;
  // Flatter ones slide along the fan.
  float flattestFlick = 65;
  CardView* selectedCard = nullptr;
  // By the press. None when the finger comes from elsewhere, as with a card out of the skat, or when a card has left
  // the hand or the finger since: then it means none of those that it comes by.
  const CardView* touchedCard = nullptr;
  // Since it lay under the finger, that has moved straight on: a pull means this one, whichever others it comes by.
  CardView* strokeCard = nullptr;
  engine::Vec2 strokeBegan;
  CardDrag drag{*this};
  double touchBegan = 0;
  // Of the click that has played a card: when it began and where it ended.
  double lastClick = -1;
  engine::Vec2 lastClickPlace;
  // A little behind the finger: where it comes from, however slowly it moves.
  engine::Vec2 trail;
  double lastSelectSound = -1;
  base::Routine hint;
  base::Inject<platform::IDeviceInfo> deviceInfo;
  TurnCall callPlayer;
};

}  // namespace match
