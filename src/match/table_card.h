#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/views/parts.h"
#include "engine/widgets/image.h"

namespace match {

// Where a card lies in the place that holds it.
struct CardPose {
  engine::Vec2 Position;
  float Rotation = 0;
  float Scale = 1;
  bool operator==(const CardPose&) const = default;
};

// How a card spends its time on the way.
struct CardFlight {
  float Seconds = 0;
  float Delay = 0;
  engine::Ease Ease = engine::Ease::OutQuad;
  // Of its turn to the new angle, and of its growth.
  engine::Ease TurnEase = engine::Ease::OutQuad;
  // It rises far above the others, and comes down fast.
  bool IsHigh = false;
};

// What a card does on every table, so that it feels alike in all games: it turns over, flies in an arc, and its shadow
// falls the further, the higher it is.
class TableCard : public engine::Component {
 public:
  enum class ShadowType { Default, PlayerHand, RemotePlayerHand, Dragged, OnTable, OnStack };

 protected:
  // From wherever it is. Another move takes the place of this; `arrived` then never runs.
  void FlyTo(const CardPose& pose, const CardFlight& flight, std::function<void()> arrived);
  void PlaceAt(const CardPose& pose);
  // Only turns and grows as the pose wants it.
  void Straighten(const CardPose& pose, float seconds, float delay);
  virtual void StopMoving() { movement.Kill(); }
  bool IsMoving() const { return movement.IsActive(); }

  // Shows the side that may be seen, as it is now. Where that is the other one, the card may turn over for it.
  void ShowSide(bool isBack, bool turnsOver);
  bool IsFaceDown() const { return isFaceDown; }
  virtual void DrawSide() = 0;

  void SetShadowType(ShadowType type);

  // What turns over, with all that is in it.
  engine::Child<engine::Node> CardWrapper;
  engine::Child<engine::Image> CardImage, ShadowImage;

 private:
  void TurnOver();
  // Turns it and lets it grow from what it is now, its shadow too.
  engine::Tween::Show Align(const CardPose& pose);
  void DropShadow();

  BOOST_DESCRIBE_CLASS(TableCard, (), (), (CardWrapper, CardImage, ShadowImage), ())

  bool isFaceDown = true;
  ShadowType shadowType = ShadowType::Default;
  // How far it is on its way up: 0 on the table, 1 as high as cards fly.
  float height = 0;
  engine::Tween movement;
  // The two halves of a turn. Until the first one ends, the old side stays as it was.
  engine::Tween closing, opening;
};

}  // namespace match
