#include "foundation/ui_safe_area.h"

#include <algorithm>

#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace foundation {
namespace {

struct Span {
  float low, high;
};

// The free part along one axis, as fractions of the screen's length.
Span SpanOf(float start, float length, float screenLength, bool enabled) {
  if (!enabled) return {0, 1};
  const float low = std::max(start, 0.0f);
  return {low / screenLength, (low + std::min(length, screenLength - low)) / screenLength};
}

}  // namespace

void UiSafeArea::Configure(engine::Attributes& attributes) {
  EnableHorizontal = attributes.Flag("horizontal", true);
  EnableVertical = attributes.Flag("vertical", true);
}

void UiSafeArea::Fit() {
  const engine::Screen& screen = GetStage().GetScreen();
  const engine::Vec2 size = screen.GetSize();
  // A window that is minimised has no size.
  if (size.x <= 0 || size.y <= 0) return;
  const engine::Rect area = screen.GetSafeArea();
  const Span across = SpanOf(area.x, area.width, size.x, EnableHorizontal);
  const Span along = SpanOf(area.y, area.height, size.y, EnableVertical);
  engine::Node& node = GetNode();
  const engine::Vec2 low{across.low, along.low};
  const engine::Vec2 high{across.high, along.high};
  if (node.GetAnchorMin() == low && node.GetAnchorMax() == high) return;
  node.Stretch();
  node.SetAnchors(low, high);
}

}  // namespace foundation
