#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/views/parts.h"
#include "engine/widgets/image.h"

namespace match {

// Where a card lies, relative to its parent node.
struct CardPose {
  engine::Vec2 Position;
  float Rotation = 0;
  float Scale = 1;
  bool operator==(const CardPose&) const = default;
};

// How a card flies to a new pose.
struct CardFlight {
  float Seconds = 0;
  float Delay = 0;
  engine::Ease Ease = engine::Ease::OutQuad;
  // For rotation and scale; `Ease` is for the position.
  engine::Ease TurnEase = engine::Ease::OutQuad;
  // It rises far above the others, and comes down fast.
  bool IsHigh = false;
};

// The movements of cards, which are alike in all games: a card turns over and flies in an arc, and the higher it is,
// the further its shadow falls.
class TableCard : public engine::Component {
 public:
  enum class ShadowType { Default, PlayerHand, RemotePlayerHand, Dragged, OnTable, OnStack };

 protected:
  // Starts wherever the card is. Another move replaces this one; `arrived` then never runs.
  void FlyTo(const CardPose& pose, const CardFlight& flight, std::function<void()> arrived);
  void PlaceAt(const CardPose& pose);
  // Takes only the rotation and the scale of the pose.
  void Straighten(const CardPose& pose, float seconds, float delay);
  virtual void StopMoving() { movement.Kill(); }
  bool IsMoving() const { return movement.IsActive(); }

  // Shows the back or the face as it looks now. With `turnsOver`, the card visibly turns over if the other side was up.
  void ShowSide(bool isBack, bool turnsOver);
  bool IsFaceDown() const { return isFaceDown; }
  virtual void DrawSide() = 0;

  void SetShadowType(ShadowType type);

  // The part that turns over, with everything in it.
  engine::Child<engine::Node> CardWrapper;
  engine::Child<engine::Image> CardImage, ShadowImage;

 private:
  void TurnOver();
  // Returns an animation from the current rotation and scale to those of the pose. The shadow follows.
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
