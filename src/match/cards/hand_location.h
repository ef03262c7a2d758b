#pragma once

#include "match/cards/card_location.h"

namespace match {

// How a fan is spread.
struct FanShape {
  // In degrees, between neighbours.
  float Angle = 0;
  // Turns each card further, in degrees.
  float CardRotation = 0;
  // From the middle of the circle to the middles of the cards.
  float Offset = 0;
  // The widest angle of the whole fan, in degrees. To stay within it, the cards move closer together.
  float Widest = 360;
  float CardScale = 1;
  // How much of each card stays visible. If there is no room for that, all cards get smaller.
  float NarrowestStep = 0;

  void Configure(engine::Attributes& attributes);
};

// The shape for some numbers of cards: <HandPositionSetting id="Fan1" cards="10 11" angle="1.8" offset="3150"/>
class HandPositionSetting final : public engine::Component {
 public:
  int MinCards = 0;
  int MaxCards = 0;
  FanShape Shape;

  void Configure(engine::Attributes& attributes);
};

// Cards that are held as a fan, on a circle around the node "CardContainer".
class HandLocation : public CardLocation {
 public:
  void UpdateCards(float duration) override;

  // Reads the shape for all other numbers of cards, and selected-offset="46" inverse="true".
  void Configure(engine::Attributes& attributes);

 protected:
  engine::Node& GetCardContainer(const CardView&) override { return *CardContainer; }
  void PositionCard(CardView&, float duration) override { UpdateCards(duration); }
  const FanShape& GetShape() const;

  // Lays the cards out from right to left.
  bool inverse = false;
  FanShape usualShape;
  engine::Child<engine::Node> CardContainer;

 private:
  // How much further out a selected card is.
  float selectedOffset = 30;
  engine::Children<HandPositionSetting> Fan;
  BOOST_DESCRIBE_CLASS(HandLocation, (), (), (CardContainer), (Fan))
};

}  // namespace match
