#pragma once

#include <string>

#include "base/time.h"
#include "engine/motion/tween.h"
#include "engine/views/parts.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/text.h"
#include "shell/texts/localization.h"

namespace base {
class ServerClock;
}

namespace shell {

// A bar for a value and its maximum, with a caption where the view has one. A maximum of 0 counts as nothing done.
class ProgressBarWidget : public engine::Component {
 public:
  // "{0}" and "{1}" are the value and the maximum; an empty template gives no caption.
  void InitTextTemplate(int value, int maxValue, const std::string& textTemplate);
  void InitText(int value, int maxValue, const std::string& textValue);
  void InitPercent(int value, int maxValue);

 protected:
  virtual void Show(int value, int maxValue) = 0;
  engine::OptionalChild<engine::Text> Text;

 private:
  BOOST_DESCRIBE_CLASS(ProgressBarWidget, (), (), (Text), ())
};

class ImageProgressBarWidget final : public ProgressBarWidget {
  void Show(int value, int maxValue) override;
  engine::Child<engine::Image> Image;
  BOOST_DESCRIBE_CLASS(ImageProgressBarWidget, (ProgressBarWidget), (), (), (Image))
};

class SliderProgressBarWidget final : public ProgressBarWidget {
  void Show(int value, int maxValue) override;
  engine::Child<engine::Slider> Slider;
  BOOST_DESCRIBE_CLASS(SliderProgressBarWidget, (ProgressBarWidget), (), (), (Slider))
};

// Fills the image of its node between two moments.
class ProgressFilledImageWidget final : public engine::Component {
 public:
  ProgressFilledImageWidget() { UpdateEveryFrame(); }
  void SetTimestamps(base::TimePoint start, base::TimePoint end);

 private:
  void OnUpdate() override;
  base::TimePoint startTimeStamp, endTimeStamp;
  base::Inject<base::ServerClock> serverClock;
};

// Counts the text of its node up or down to a new number.
class AnimateCountTextWidget final : public engine::Component {
 public:
  void Init(int startValue);
  void InitWithLocaKey(int startValue, const std::string& key);
  void InitWithIcon(int startValue, const std::string& textTemplate, const std::string& iconItemId, bool isIconFirst);
  // The number that is shown right now.
  int GetValue() const { return value; }
  void UpdateText(int number);
  void Animate(int startValue, int endValue, float duration);
  void Animate(int endValue, float duration);

 private:
  std::string TextFor(int number) const;

  int value = 0;
  std::string locaKey;
  std::string textTemplate;
  std::string itemId;
  bool iconFirst = false;
  engine::Tween tween;
  base::OptionalInject<L10N> l10n;
};

}  // namespace shell
