#pragma once

#include <vector>

#include "base/container.h"
#include "engine/motion/ease.h"
#include "engine/widgets/text.h"
#include "match/piles/pile_card_view.h"
#include "match/piles/pile_layouter_settings.h"

namespace match {

// A component of a pile's node that moves each card to its place in the pile's container.
class PileLayouter : public engine::Component {
 public:
  using Cards = std::vector<PileCardView*>;

  // time="0.3" ease="OutCubic"
  void Configure(engine::Attributes& attributes);

  void SetCardContainer(engine::Node& container) { cardContainer = &container; }
  // How long a card flies, in seconds.
  float GetAnimationTime() const { return animationTime; }

  // Later cards lie on earlier ones.
  void SortSiblings(const Cards& cardViews) const;
  // This base class only shows how many cards there are. The multiplier applies to the animation time; 0 places the
  // cards immediately.
  virtual void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier);

 protected:
  struct Way {
    float TimeMultiplier = 1;
    float Delay = 0;
    float Scale = 1;
    // Hides the card when it arrives.
    bool HideOnComplete = false;
  };
  void MoveCardTo(PileCardView& cardView, engine::Vec2 position, float rotation, const Way& way);
  // A card has flown to its place.
  virtual void OnCardTransitionComplete(PileCardView&) {}

  engine::Node& GetCardContainer() const { return *cardContainer; }

 private:
  void OnEnabled() override;
  void UpdateAmount(const Cards& cardViews);

  float animationTime = 0.25f;
  engine::Ease easing = engine::Ease::OutQuad;
  engine::Node* cardContainer = nullptr;
  engine::OptionalChild<engine::Text> AmountCardsTextfield;
  base::OptionalInject<PileLayouterSettings> pileLayouterSettings;
  BOOST_DESCRIBE_CLASS(PileLayouter, (), (), (), (AmountCardsTextfield))
};

}  // namespace match
