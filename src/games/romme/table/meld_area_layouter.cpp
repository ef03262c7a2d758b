#include "games/romme/table/meld_area_layouter.h"

#include "engine/motion/node_tweens.h"

namespace romme {

using engine::Vec2;

bool MeldAreaLayouter::Fits(const std::vector<RommeMeldPileView*>& melds, float scale,
                            std::vector<Vec2>& places) const {
  const Vec2 area = meldsContainer.GetSize();
  const float cardHeight = melds.front()->GetSize().y;
  const float rowHeight = cardHeight + meldPileMargin.y;
  float width = meldPileMargin.x;
  int rows = 1;
  places.clear();
  for (const RommeMeldPileView* meld : melds) {
    const float wider = meld->GetSize().x + meldPileMargin.x;
    if ((width + wider) * scale > area.x) {
      width = meldPileMargin.x;
      ++rows;
    }
    places.push_back({width, -(cardHeight / 2 + meldPileMargin.y + rowHeight * static_cast<float>(rows - 1))});
    width += wider;
    const float height = meldPileMargin.y + rowHeight * static_cast<float>(rows);
    if (height * scale > area.y || width * scale > area.x) return false;
  }
  return true;
}

void MeldAreaLayouter::Arrange(const std::vector<RommeMeldPileView*>& melds, bool isInstant) {
  constexpr float ScaleIncrementBig = 0.1f;
  constexpr float ScaleIncrementSmall = 0.01f;
  if (melds.empty()) return;
  std::vector<Vec2> places;
  float scale = maxScaleFactor;
  while (scale > ScaleIncrementBig && !Fits(melds, scale, places)) scale -= ScaleIncrementBig;
  while (scale + ScaleIncrementSmall <= maxScaleFactor && Fits(melds, scale + ScaleIncrementSmall, places)) {
    scale += ScaleIncrementSmall;
  }
  Fits(melds, scale, places);

  const float duration = animationDuration * AnimationTimeMultiplier;
  const auto show = [isInstant](engine::Tween tween) {
    if (isInstant) tween.Complete();
  };
  for (std::size_t index = 0; index < places.size(); ++index) {
    engine::Node& meld = melds[index]->GetNode();
    engine::KillTweens(meld);
    show(engine::MoveAnchoredTo(meld, places[index], duration));
  }
  engine::KillTweens(meldsContainer);
  show(engine::ScaleTo(meldsContainer, scale, duration));
}

}  // namespace romme
