#include "foundation/fsm_testbed_slider.h"

namespace foundation {

void FsmTestbedSlider::SetValueMap(ValueMap map) {
  valueMap = std::move(map);
  Refresh();
}

void FsmTestbedSlider::OnFirstFrame() {
  Refresh();
  Track->ValueChanged.Subscribe(*this, [this](float) {
    Refresh();
    OnValueChanged.Raise();
  });
}

base::Routine FsmTestbedSlider::Move(float start, float target, int durationMs) {
  if (std::abs(target - start) < DeadZone || durationMs < FrameTimeMs) co_return;
  const float step = (target - start) * FrameTimeMs / static_cast<float>(durationMs);
  for (float value = start + step; (target - value) * step > 0; value += step) {
    Track->SetValue(value);
    co_await base::EndOfFrame();
  }
  Track->SetValue(target);
}

}  // namespace foundation
