#include "engine/widgets/slider.h"

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace engine {

void Slider::SetValue(float newValue) {
  newValue = std::clamp(newValue, minimum, std::max(minimum, maximum));
  if (newValue == value) return;
  value = newValue;
  ShowValue();
  ValueChanged.Raise(value);
}

void Slider::SetRange(float newMinimum, float newMaximum) {
  minimum = newMinimum;
  maximum = newMaximum;
  SetValue(value);
  ShowValue();
}

void Slider::Follow(const PointerEvent& event) {
  if (!interactable || !GetNode().AllowsInteraction()) return;
  const Rect rect = GetNode().GetRect();
  const float share = (GetNode().ToLocal(event.Position).x - rect.x) / rect.width;
  SetValue(minimum + share * (maximum - minimum));
}

void Slider::ShowValue() {
  const float share = maximum > minimum ? (value - minimum) / (maximum - minimum) : 0;
  if (Fill) Fill->SetFill(engine::Fill::Horizontal, share);
  if (!Knob) return;
  const Rect rect = GetNode().GetRect();
  Knob->SetLocalPosition({rect.x + share * rect.width, Knob->GetLocalPosition().y});
}

void Slider::Configure(Attributes& attributes) {
  minimum = attributes.Number("minimum", minimum);
  maximum = attributes.Number("maximum", maximum);
  value = std::clamp(attributes.Number("value", value), minimum, std::max(minimum, maximum));
  interactable = attributes.Flag("interactable", interactable);
}

}  // namespace engine
