#include "shell/widgets/scroll_helpers.h"

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace shell {

using engine::Rect;
using engine::Vec2;

Rect ScrollRectExtensions::TransformBoundsTo(const engine::Node& source, const engine::Node& target) {
  Vec2 low{1e9f, 1e9f};
  Vec2 high{-1e9f, -1e9f};
  for (const Vec2 corner : source.GetWorldCorners()) {
    const Vec2 local = target.ToLocal(corner);
    low = {std::min(low.x, local.x), std::min(low.y, local.y)};
    high = {std::max(high.x, local.x), std::max(high.y, local.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float ScrollRectExtensions::NormalizeScrollDistance(const engine::ScrollView& scrollView, ScrollRectAxis axis,
                                                    float distance) {
  const Rect content = TransformBoundsTo(scrollView.GetContent(), scrollView.GetViewport());
  const Vec2 hidden = content.Size() - scrollView.GetViewport().GetSize();
  const float along = axis == ScrollRectAxis::Horizontal ? hidden.x : hidden.y;
  return along > 0 ? distance / along : 0;
}

void ScrollRectExtensions::ScrollToCenter(engine::ScrollView& scrollView, const engine::Node& target, float duration,
                                          ScrollRectAxis axis, float centerOffset,
                                          std::function<void()> onScrollingComplete) {
  const bool across = axis == ScrollRectAxis::Horizontal;
  const Vec2 way =
      scrollView.GetViewport().GetRect().Center() - TransformBoundsTo(target, scrollView.GetViewport()).Center();
  const float step = NormalizeScrollDistance(scrollView, axis, centerOffset * 0.5f + (across ? way.x : way.y));
  const auto get = [&scrollView, across] {
    const Vec2 position = scrollView.GetNormalizedPosition();
    return across ? position.x : position.y;
  };
  const auto set = [&scrollView, across](float value) {
    const Vec2 position = scrollView.GetNormalizedPosition();
    scrollView.SetNormalizedPosition(across ? Vec2{value, position.y} : Vec2{position.x, value});
  };
  const float end = std::clamp(get() - step, 0.0f, 1.0f);
  if (duration <= 0) {
    set(end);
    if (onScrollingComplete) onScrollingComplete();
    return;
  }
  auto tween = engine::TweenValue(scrollView, get, set, end, duration);
  if (onScrollingComplete) tween.OnComplete(std::move(onScrollingComplete));
}

void ScrollRectPositionResetter::Configure(engine::Attributes& attributes) {
  invertHorizontal = attributes.Flag("invert-horizontal");
  invertVertical = attributes.Flag("invert-vertical");
}

void ScrollRectPositionResetter::Reset() {
  auto* scrollView = GetNode().Get<engine::ScrollView>();
  // Before the view is complete there is nothing to reset.
  if (!scrollView || !scrollView->HasContent()) return;
  const Vec2 now = scrollView->GetNormalizedPosition();
  scrollView->SetNormalizedPosition({scrollView->Horizontal ? (invertHorizontal ? 1.0f : 0.0f) : now.x,
                                     scrollView->Vertical ? (invertVertical ? 1.0f : 0.0f) : now.y});
}

void ScrollRectScrollDisabler::OnFirstFrame() {
  const auto* scrollView = GetNode().Get<engine::ScrollView>();
  if (!scrollView) return;
  initialHorizontal = scrollView->Horizontal;
  initialVertical = scrollView->Vertical;
}

void ScrollRectScrollDisabler::OnUpdate() {
  auto* scrollView = GetNode().Get<engine::ScrollView>();
  if (!scrollView) return;
  const Vec2 view = scrollView->GetViewport().GetSize();
  const Vec2 content =
      ScrollRectExtensions::TransformBoundsTo(scrollView->GetContent(), scrollView->GetViewport()).Size();
  scrollView->Horizontal = initialHorizontal && content.x > view.x + 0.01f;
  scrollView->Vertical = initialVertical && content.y > view.y + 0.01f;
}

void ScrollBar::OnUpdate() {
  const auto* scrollView = GetNode().GetInParents<engine::ScrollView>();
  if (!scrollView) return;
  const float content = scrollView->GetContent().GetSize().y;
  const float view = scrollView->GetViewport().GetSize().y;
  const bool isHiding = content > view + 0.5f;
  Track->SetActive(isHiding);
  if (!isHiding) return;
  const float track = Track->GetSize().y;
  const float thumb = track * view / content;
  const float way = std::clamp(1 - scrollView->GetNormalizedPosition().y, 0.0f, 1.0f);
  Thumb->SetSize({Thumb->GetSize().x, thumb});
  Thumb->SetAnchoredPosition({0, -way * (track - thumb)});
}

void PopupTextWidget::Configure(engine::Attributes& attributes) {
  mostTextHeight = attributes.Number("most-height");
}

void PopupTextWidget::OnFirstFrame() {
  panel = GetNode().GetParent();
  while (panel && panel->GetName() != "Panel") panel = panel->GetParent();
  if (!panel) return;
  panelHeight = panel->GetSize().y;
  textHeight = GetNode().GetSize().y;
  OnUpdate();
}

void PopupTextWidget::OnUpdate() {
  if (!panel) return;
  const float needed = MessageText->GetHeightFor(GetNode().GetSize().x);
  const float shown = std::clamp(needed, textHeight, std::max(textHeight, mostTextHeight));
  engine::Node& content = GetNode().Get<engine::ScrollView>()->GetContent();
  const engine::Vec2 contentSize{content.GetSize().x, std::max(needed, shown)};
  if (content.GetSize() != contentSize) content.SetSize(contentSize);
  const engine::Vec2 panelSize{panel->GetSize().x, panelHeight + shown - textHeight};
  if (panel->GetSize() != panelSize) panel->SetSize(panelSize);
}

}  // namespace shell
