#pragma once

#include "base/event.h"
#include "engine/nodes/component.h"
#include "engine/pointer.h"
#include "engine/views/parts.h"
#include "engine/widgets/image.h"

namespace engine {

// A value on a track: the image "Fill" shows its share, the node "Knob" its place.
class Slider final : public Component, public PointerTarget, public DragTarget {
 public:
  // Only on a change.
  base::Event<float> ValueChanged;

  float GetValue() const { return value; }
  void SetValue(float newValue);
  // Also moves the value into the range.
  void SetRange(float newMinimum, float newMaximum);
  void SetInteractable(bool allow) { interactable = allow; }

  void OnPointerDown(const PointerEvent& event) override { Follow(event); }
  bool OnDragBegin(const PointerEvent&) override { return interactable && GetNode().AllowsInteraction(); }
  void OnDrag(const PointerEvent& event) override { Follow(event); }

  void Configure(Attributes& attributes);

 private:
  void OnFirstFrame() override { ShowValue(); }
  void Follow(const PointerEvent& event);
  void ShowValue();

  OptionalChild<Image> Fill;
  OptionalChild<Node> Knob;
  float minimum = 0;
  float maximum = 1;
  float value = 0;
  bool interactable = true;
  BOOST_DESCRIBE_CLASS(Slider, (), (), (), (Fill, Knob))
};

}  // namespace engine
