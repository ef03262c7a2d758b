#include "shell/widgets/progress.h"

#include <cmath>

#include "base/clock.h"
#include "engine/nodes/node.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace shell {
namespace {

float ShareOf(int value, int maxValue) {
  return maxValue == 0 ? 0 : static_cast<float>(value) / static_cast<float>(maxValue);
}

}  // namespace

void ProgressBarWidget::InitTextTemplate(int value, int maxValue, const std::string& textTemplate) {
  InitText(value, maxValue, FormatText(textTemplate, {GetFormattedNumber(value), GetFormattedNumber(maxValue)}));
}

void ProgressBarWidget::InitText(int value, int maxValue, const std::string& textValue) {
  Show(value, maxValue);
  if (Text) Text->SetText(textValue);
}

void ProgressBarWidget::InitPercent(int value, int maxValue) {
  // Rounds half to even, the default rounding mode.
  InitText(value, maxValue, GetFormattedPercent(std::nearbyint(ShareOf(value, maxValue) * 100)));
}

void ImageProgressBarWidget::Show(int value, int maxValue) {
  Image->SetFill(engine::Fill::Horizontal, ShareOf(value, maxValue));
}

void SliderProgressBarWidget::Show(int value, int maxValue) {
  Slider->SetInteractable(false);
  Slider->SetRange(0, static_cast<float>(maxValue));
  Slider->SetValue(static_cast<float>(value));
}

void ProgressFilledImageWidget::SetTimestamps(base::TimePoint start, base::TimePoint end) {
  startTimeStamp = start;
  endTimeStamp = end;
}

void ProgressFilledImageWidget::OnUpdate() {
  auto* image = GetNode().Get<engine::Image>();
  if (!image) return;
  const base::TimePoint now = serverClock->UtcServer();
  const double whole = base::ToSeconds(endTimeStamp - startTimeStamp);
  const double done = whole > 0 ? base::ToSeconds(now - startTimeStamp) / whole : now < startTimeStamp ? 0 : 1;
  image->SetFill(engine::Fill::Clockwise, static_cast<float>(done));
}

void AnimateCountTextWidget::Init(int startValue) {
  locaKey.clear();
  itemId.clear();
  UpdateText(startValue);
}

void AnimateCountTextWidget::InitWithLocaKey(int startValue, const std::string& key) {
  locaKey = key;
  itemId.clear();
  UpdateText(startValue);
}

void AnimateCountTextWidget::InitWithIcon(int startValue, const std::string& newTemplate, const std::string& iconItemId,
                                          bool isIconFirst) {
  locaKey.clear();
  textTemplate = newTemplate;
  itemId = iconItemId;
  iconFirst = isIconFirst;
  UpdateText(startValue);
}

std::string AnimateCountTextWidget::TextFor(int number) const {
  if (!locaKey.empty() && l10n) return l10n->GetText(locaKey, {GetFormattedNumber(number)});
  if (itemId.empty()) return GetFormattedNumber(number);
  const std::string icon = LocaKeyHelper::GetIconFontText(itemId);
  const std::string amount = FormatText(textTemplate, {GetFormattedNumber(number)});
  return iconFirst ? icon + amount : amount + icon;
}

void AnimateCountTextWidget::UpdateText(int number) {
  value = number;
  if (auto* text = GetNode().Get<engine::Text>()) text->SetText(TextFor(number));
}

void AnimateCountTextWidget::Animate(int startValue, int endValue, float duration) {
  value = startValue;
  Animate(endValue, duration);
}

void AnimateCountTextWidget::Animate(int endValue, float duration) {
  tween.Kill();
  UpdateText(value);
  tween = engine::TweenValue(
      *this, [this] { return value; }, [this](int number) { UpdateText(number); }, endValue, duration);
}

}  // namespace shell
