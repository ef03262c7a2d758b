#pragma once

#include "base/task.h"
#include "engine/motion/animator.h"
#include "match/cards/card_drag.h"
#include "match/cards/hand_location.h"
#include "match/cards/turn_call.h"
#include "platform/device_info.h"

namespace match {

// In seconds. A shorter press on a card plays it.
inline constexpr double MaxTapTime = 1;

// The player's own hand. A press lifts a card, and so does a finger that slides over the fan. A tap, a flick or a drag
// to a drop zone plays it, where the rules allow it.
class LocalHandLocation : public HandLocation, public TouchTarget {
 public:
  // flattest-flick="45": in degrees from straight up.
  void Configure(engine::Attributes& attributes);

  bool IsMyTurn() const { return isMyTurn; }
  void SetIsMyTurn(bool value);
  // Marks the cards that can be played. With `darken`, all others are dark.
  void ShowLegalCards(const std::function<bool(const CardView& card)>& isLegal, bool darken);
  void ResetDragAndSelect();

  void AddCard(CardView& card, bool instant, bool playSound) override;
  CardView* RemoveCard(int id, bool instant) override;
  std::vector<CardView*> RemoveAllCards() override;

  void OnTouchBegan(const engine::PointerEvent& event) override;
  void OnTouchMoved(const engine::PointerEvent& event) override;
  void OnTouchEnded(const engine::PointerEvent& event) override;

 protected:
  // The player wants to play this card to that location.
  virtual void PlayCard(int id, int location) = 0;
  // The location that a tap plays a card to.
  virtual int GetTapLocation() const = 0;
  // How long a second click at the same place counts as a double click, in seconds from press to press.
  virtual double GetDoubleClickTime() const { return 0.6; }
  // The player wants to play a card that the rules don't allow.
  virtual void RefuseCard(int) {}
  // After a moment, shows the player that it is his turn, unless CancelHint() is called first.
  void HintAtTurn();
  void CancelHint() { hint.Stop(); }

 private:
  void SelectCard(CardView* card);
  void SelectCardAt(engine::Vec2 finger);
  // Whether the finger moves up rather than along the fan.
  bool IsRising(engine::Vec2 finger);
  bool HasTurned(engine::Vec2 finger) const;
  void BeginStroke();
  bool IsPulledOut(const engine::PointerEvent& event) const;
  // Whether this is the second click of a double click, which must not play another card: if the first click took the
  // trick, the player leads again immediately, and another card is under his finger.
  bool IsSecondClick(engine::Vec2 finger) const;
  const DropZone* FindDropZone(engine::Vec2 finger) const;
  // The card that the finger touched first, even if it has trembled over to a neighbour. Null if it brushed along the
  // hand.
  const CardView* FindTappedCard(const engine::PointerEvent& event) const;
  // The finger was lifted neither on the hand nor on the cloth: the player has changed his mind.
  bool IsLetGoBeside(const engine::PointerEvent& event) const;
  base::Routine ShowHint();

  engine::Child<engine::ClipPlayer> HighlightHandAnimation;
  BOOST_DESCRIBE_CLASS(LocalHandLocation, (HandLocation), (), (), (HighlightHandAnimation))

  bool isMyTurn = false;
  // In degrees from straight up. A flatter movement slides along the fan.
  float flattestFlick = 65;
  CardView* selectedCard = nullptr;
  // The card that the press has hit. Null when the finger comes from elsewhere, as with a card out of the skat, or when
  // a card has left the hand or the finger since: then the finger selects none of the cards that it passes.
  const CardView* touchedCard = nullptr;
  // The card where the finger's current straight movement began. A pull takes this one, whatever the finger passes.
  CardView* strokeCard = nullptr;
  engine::Vec2 strokeBegan;
  CardDrag drag{*this};
  double touchBegan = 0;
  // When the last click that played a card began, and where it ended.
  double lastClick = -1;
  engine::Vec2 lastClickPlace;
  // A point a little behind the finger, which gives its direction however slowly it moves.
  engine::Vec2 trail;
  double lastSelectSound = -1;
  base::Routine hint;
  base::Inject<platform::IDeviceInfo> deviceInfo;
  TurnCall callPlayer;
};

}  // namespace match
