#pragma once

#include <algorithm>
#include <boost/describe.hpp>
#include <cmath>
#include <functional>
#include <string>
#include <type_traits>

#include "base/event.h"
#include "base/record.h"
#include "base/task.h"
#include "engine/views/parts.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/text.h"

namespace foundation {

// A value that a developer sets by hand: a number from 0 to 100, or what such a number stands for.
class FsmTestbedSlider final : public engine::Component {
 public:
  using ValueMap = std::function<std::string(int)>;

  base::Event<> OnValueChanged;

  void SetLabel(const std::string& text) { Label->SetText(text); }
  void SetValueMap(ValueMap map);
  // For a bool, the right half is true; the members of an enumeration share the track evenly.
  template <class T>
  void SetValueMap() {
    SetValueMap([this](int number) { return TextOf<T>(number); });
  }

  int GetNumericValue() const { return static_cast<int>(std::nearbyint(Track->GetValue() * Scale)); }
  void SetNumericValue(int number) { Track->SetValue(static_cast<float>(number) / Scale); }
  // What the number stands for; as a std::string, the text that is shown.
  template <class T = int>
  T GetValue() const {
    return ValueOf<T>(GetNumericValue());
  }
  // Moves to the first number that stands for the value, if there is one.
  template <class T>
  void SetValue(T value) {
    for (int number = 0; number <= static_cast<int>(Scale); ++number) {
      if (ValueOf<T>(number) == value) return SetNumericValue(number);
    }
  }

  // Numbers from 0 to 100. Starts at the current one when only the target is given.
  base::Routine Animate(int target, int durationMs) { return Move(Track->GetValue(), target / Scale, durationMs); }
  base::Routine Animate(int start, int target, int durationMs) {
    return Move(start / Scale, target / Scale, durationMs);
  }

 private:
  static constexpr float Scale = 100;
  static constexpr int FrameTimeMs = 16;
  static constexpr float DeadZone = 0.001f;

  template <class T>
  T ValueOf(int number) const {
    if constexpr (std::is_same_v<T, std::string>) {
      return valueMap(number);
    } else if constexpr (std::is_same_v<T, bool>) {
      return number > 49;
    } else if constexpr (std::is_enum_v<T>) {
      const auto& members = base::EnumOf<T>().members;
      const int share = static_cast<int>(Scale) / static_cast<int>(members.size());
      const std::size_t position = share == 0 ? 0 : static_cast<std::size_t>(number / share);
      return static_cast<T>(members[std::min(position, members.size() - 1)].first);
    } else {
      return static_cast<T>(number);
    }
  }
  template <class T>
  std::string TextOf(int number) const {
    if constexpr (std::is_same_v<T, bool>) {
      return ValueOf<T>(number) ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
      return base::NameOf(ValueOf<T>(number));
    } else {
      return std::to_string(number);
    }
  }

  void OnFirstFrame() override;
  void Refresh() { Value->SetText(valueMap(GetNumericValue())); }
  base::Routine Move(float start, float target, int durationMs);

  engine::Child<engine::Slider> Track;
  engine::Child<engine::Text> Label, Value;
  ValueMap valueMap = [](int number) { return std::to_string(number); };
  BOOST_DESCRIBE_CLASS(FsmTestbedSlider, (), (), (), (Track, Label, Value))
};

}  // namespace foundation
