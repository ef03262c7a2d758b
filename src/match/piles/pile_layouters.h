#pragma once

#include <optional>

#include "base/random.h"
#include "match/piles/pile_layouter.h"

namespace match {

// All cards on one point.
class PileLayouterDrag final : public PileLayouter {
 public:
  void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) override;

 private:
  BOOST_DESCRIBE_CLASS(PileLayouterDrag, (PileLayouter), (), (), ())
};

// Cards fly into a number and vanish there.
class PileLayouterCardAmount final : public PileLayouter {
 public:
  void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) override;

 private:
  void OnCardTransitionComplete(PileCardView&) override { ShowPicture(true); }
  void ShowPicture(bool show) {
    if (HandPicture) HandPicture->SetActive(show);
  }

  engine::Child<engine::Text> CardAmountTextfield;
  // Stands for the cards, as soon as the first one has arrived.
  engine::OptionalChild<engine::Node> HandPicture;
  BOOST_DESCRIBE_CLASS(PileLayouterCardAmount, (PileLayouter), (), (), (CardAmountTextfield, HandPicture))
};

// A stack of which only the upper cards are seen, each a little off the one below: offset="-2 3" visible="4"
class PileLayouterStack final : public PileLayouter {
 public:
  void Configure(engine::Attributes& attributes);
  void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) override;

 private:
  engine::Vec2 offsetPerCard;
  // -1 for all.
  int maxAmountOfVisibleCards = -1;
  BOOST_DESCRIBE_CLASS(PileLayouterStack, (PileLayouter), (), (), ())
};

// A row over the width of the container, its middle on the container's origin: widest-step="120" narrowest-step="84"
class PileLayouterHorizontal : public PileLayouter {
 public:
  void Configure(engine::Attributes& attributes);
  void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) override;

 protected:
  // Where the middle of the row lies.
  virtual float GetMiddle() const { return 0; }

 private:
  // From one card to the next; -1 for no limit.
  float maxOffsetPerCard = -1;
  // How much of each card stays visible. If there is no room for that, all cards get smaller.
  float narrowestStep = 0;
  // The width of the first card that was ever here.
  std::optional<float> cardWidth;
  BOOST_DESCRIBE_CLASS(PileLayouterHorizontal, (PileLayouter), (), (), ())
};

// The same in the middle of the container, wherever its origin is.
class PileLayouterLayoffHorizontal final : public PileLayouterHorizontal {
  float GetMiddle() const override { return GetCardContainer().GetRect().Center().x; }
  BOOST_DESCRIBE_CLASS(PileLayouterLayoffHorizontal, (PileLayouterHorizontal), (), (), ())
};

// A loose heap of which only the upper cards are seen, so that the shadows of many don't add up. Cards that lie there
// stay as they are: first-straight="false" shift="5" turn="5" visible="3"
class PileLayouterDiscard : public PileLayouter {
 public:
  void Configure(engine::Attributes& attributes);
  void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) override;

 protected:
  void OnCardTransitionComplete(PileCardView& card) override;

 private:
  // A card that is still flying covers nothing.
  void HideCovered(const Cards& cardViews) const;
  float Between(float limit) { return limit * static_cast<float>(2 * random.NextDouble() - 1); }

  bool firstCardAccurate = true;
  float positionRandomOffset = 5;
  float rotationRandomOffset = 5;
  // -1 for all.
  int maxAmountOfVisibleCards = -1;
  // By their ids.
  std::vector<int> cardViewsFromLastUpdate;
  base::Random random;
  BOOST_DESCRIBE_CLASS(PileLayouterDiscard, (PileLayouter), (), (), ())
};

// A hand that is held as a fan around the origin of the container.
//   radius="3600" selected-offset="46" angles="8 -8" widest-step="1.3" narrowest-step="65" card-rotation="0"
class PileLayouterFan : public PileLayouter {
 public:
  void Configure(engine::Attributes& attributes);
  void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) override;

 protected:
  // Cards are placed immediately, unless a game lets them fly.
  virtual float GetTimeMultiplier(float) const { return 0; }

 private:
  float fanRadius = 0;
  float fanRadiusOffsetSelected = 0;
  // In degrees; 0 is straight up.
  float minAngleLimit = 0;
  float maxAngleLimit = -180;
  float maxAngleBetweenCards = 360;
  // How much of each card stays visible (not in degrees). If there is no room for that, all cards get smaller.
  float narrowestStep = 0;
  float cardRotation = 0;
  BOOST_DESCRIBE_CLASS(PileLayouterFan, (PileLayouter), (), (), ())
};

}  // namespace match
