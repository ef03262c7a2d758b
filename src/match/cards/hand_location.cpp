#include "match/cards/hand_location.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/views/attributes.h"

namespace match {

void FanShape::Configure(engine::Attributes& attributes) {
  Angle = attributes.Number("angle", Angle);
  CardRotation = attributes.Number("card-rotation", CardRotation);
  Offset = attributes.Number("offset", Offset);
  Widest = attributes.Number("widest", Widest);
  CardScale = attributes.Number("card-scale", CardScale);
  NarrowestStep = attributes.Number("narrowest-step", NarrowestStep);
}

void HandPositionSetting::Configure(engine::Attributes& attributes) {
  const auto cards = attributes.Numbers("cards", 2);
  if (!cards.empty()) {
    MinCards = static_cast<int>(cards[0]);
    MaxCards = static_cast<int>(cards[1]);
  }
  Shape.Configure(attributes);
}

void HandLocation::Configure(engine::Attributes& attributes) {
  CardLocation::Configure(attributes);
  usualShape.Configure(attributes);
  selectedOffset = attributes.Number("selected-offset", selectedOffset);
  inverse = attributes.Flag("inverse", inverse);
}

const FanShape& HandLocation::GetShape() const {
  const int count = static_cast<int>(cardViews.size());
  const auto setting = std::find_if(Fan.begin(), Fan.end(), [count](const HandPositionSetting* entry) {
    return entry->MinCards <= count && count <= entry->MaxCards;
  });
  return setting == Fan.end() ? usualShape : (*setting)->Shape;
}

void HandLocation::UpdateCards(float duration) {
  constexpr float Radian = std::numbers::pi_v<float> / 180;
  const FanShape& shape = GetShape();
  const float gaps = static_cast<float>(cardViews.size()) - 1;
  const float step = std::min(shape.Angle, shape.Widest / std::max(gaps, 1.0f));
  const float room = shape.Offset * step * Radian;
  const float scale = room < shape.NarrowestStep * shape.CardScale ? room / shape.NarrowestStep : shape.CardScale;
  // The next card's place, in steps from the middle; positive for the first half of the cards.
  float place = gaps / 2;
  for (CardView* card : cardViews) {
    const float angle = (inverse ? -step : step) * place--;
    if (card->IsDragged) continue;
    const float radians = angle * Radian;
    const float radius = shape.Offset + (card->IsSelected ? selectedOffset : 0);
    card->GetNode().SetAsLastSibling();
    card->MoveTo({{-std::sin(radians) * radius, std::cos(radians) * radius}, angle + shape.CardRotation, scale},
                 duration, [card] { card->SetInteractable(true); });
  }
}

}  // namespace match
