#pragma once

#include <vector>

#include "games/romme/table/romme_meld_pile_view.h"

namespace romme {

// Puts all melds in rows and makes them as large as the area allows.
class MeldAreaLayouter {
 public:
  // Longer for cards that come from far away.
  float AnimationTimeMultiplier = 1;

  MeldAreaLayouter(engine::Node& container, engine::Vec2 margin, float maxScale, float duration)
      : meldsContainer(container), meldPileMargin(margin), maxScaleFactor(maxScale), animationDuration(duration) {}

  void Arrange(const std::vector<RommeMeldPileView*>& melds, bool isInstant);

 private:
  // Fills `places` with the middle of each meld's left edge, relative to the upper left corner of the area, for as long
  // as the melds fit at this scale.
  bool Fits(const std::vector<RommeMeldPileView*>& melds, float scale, std::vector<engine::Vec2>& places) const;

  engine::Node& meldsContainer;
  engine::Vec2 meldPileMargin;
  float maxScaleFactor;
  float animationDuration;
};

}  // namespace romme
