#include "engine/widgets/scroll_view.h"

#include "engine/drawing/graphic.h"
#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"
#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace engine {
namespace {

constexpr float WheelStep = 120;
// What is left of the speed after a second without a finger.
constexpr float GlideLeft = 0.03f;
constexpr float SpringBack = 14;
constexpr float NearlyStill = 150;
// In seconds. A finger that rests this long before it lifts does not throw the content.
constexpr double Rest = 0.05;

float Beyond(float offset, float hidden) {
  return offset < 0 ? offset : offset > hidden ? offset - hidden : 0;
}

}  // namespace

void ScrollView::OnCreated() {
  GetNode().Add<Mask>();
  // Gaps between the rows can be dragged too.
  GetNode().Add<PointerArea>();
}

Vec2 ScrollView::GetHidden() const {
  const Vec2 content = Content->GetSize() * Content->GetScale();
  const Vec2 view = GetNode().GetSize();
  return {std::max(0.0f, content.x - view.x), std::max(0.0f, content.y - view.y)};
}

Vec2 ScrollView::GetStart() const {
  if (!Centered) return {};
  const Vec2 room = GetNode().GetSize() - Content->GetSize() * Content->GetScale();
  return {std::min(0.0f, -room.x / 2), std::min(0.0f, -room.y / 2)};
}

Vec2 ScrollView::GetOffset() const {
  const Rect view = GetNode().GetRect();
  const Rect content = Content->GetRect();
  const Vec2 place = Content->GetLocalPosition();
  const Vec2 scale = Content->GetScale();
  return {view.x - (place.x + content.x * scale.x), place.y + content.Top() * scale.y - view.Top()};
}

void ScrollView::SetOffset(Vec2 offset) {
  const Vec2 move = offset - GetOffset();
  if (move == Vec2{}) return;
  Content->SetLocalPosition(Content->GetLocalPosition() + Vec2{-move.x, move.y});
  ValueChanged.Raise(GetNormalizedPosition());
}

Vec2 ScrollView::GetNormalizedPosition() const {
  const Vec2 hidden = GetHidden();
  const Vec2 offset = GetOffset();
  return {hidden.x > 0 ? offset.x / hidden.x : 0, hidden.y > 0 ? 1 - offset.y / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  speed = {};
  const Vec2 hidden = GetHidden();
  SetOffset({hidden.x > 0 ? position.x * hidden.x : GetOffset().x,
             hidden.y > 0 ? (1 - position.y) * hidden.y : GetOffset().y});
}

bool ScrollView::Stop() {
  const bool isFast = Length(speed) > NearlyStill;
  speed = {};
  return isFast;
}

bool ScrollView::OnDragBegin(const PointerEvent& event) {
  // A drag across is left to an outer view that scrolls that way.
  const Vec2 way = event.Position - event.PressPosition;
  const bool across = std::abs(way.x) > std::abs(way.y);
  if (across ? !Horizontal : !Vertical) return false;
  dragged = true;
  pulled = true;
  speed = {};
  return true;
}

void ScrollView::OnDrag(const PointerEvent& event) {
  const Vec2 hidden = GetHidden();
  const Vec2 scale = GetNode().GetWorldMatrix().Scale();
  Vec2 move{Horizontal ? -event.Delta.x / scale.x : 0, Vertical ? event.Delta.y / scale.y : 0};
  const Vec2 offset = GetOffset();
  const Vec2 fromStart = offset - GetStart();
  // Beyond its end the content follows the finger half as far.
  if (Beyond(fromStart.x + move.x, hidden.x) != 0) move.x /= 2;
  if (Beyond(fromStart.y + move.y, hidden.y) != 0) move.y /= 2;
  SetOffset(offset + move);
  const float frame = std::max(GetStage().GetClock().UnscaledDeltaTime(), 0.008f);
  speed = speed * 0.6f + move * (0.4f / frame);
  lastDrag = GetStage().GetClock().UnscaledTime();
}

void ScrollView::OnDragEnd(const PointerEvent&) {
  dragged = false;
  if (GetStage().GetClock().UnscaledTime() - lastDrag > Rest) speed = {};
  if (TakesOverAfterDrag(speed)) speed = {};
}

void ScrollView::OnWheel(Vec2 steps) {
  const Vec2 hidden = GetHidden();
  const Vec2 start = GetStart();
  const Vec2 offset = GetOffset();
  const float across = Horizontal && !Vertical && steps.x == 0 ? -steps.y : steps.x;
  speed = {};
  SetOffset({Horizontal ? std::clamp(offset.x + across * WheelStep, start.x, start.x + hidden.x) : offset.x,
             Vertical ? std::clamp(offset.y - steps.y * WheelStep, start.y, start.y + hidden.y) : offset.y});
}

void ScrollView::OnUpdate() {
  if (dragged) return;
  const float seconds = GetStage().GetClock().UnscaledDeltaTime();
  const Vec2 hidden = GetHidden();
  Vec2 offset = GetOffset();
  const Vec2 fromStart = offset - GetStart();
  const Vec2 beyond{Horizontal ? Beyond(fromStart.x, hidden.x) : 0, Vertical ? Beyond(fromStart.y, hidden.y) : 0};
  if (speed == Vec2{} && beyond == Vec2{}) {
    pulled = false;
    return;
  }

  if (beyond.x != 0 || beyond.y != 0) {
    speed = speed * 0.5f;
    const float share = pulled ? std::min(1.0f, SpringBack * seconds) : 1;
    offset = offset - beyond * (Length(beyond) < 0.5f ? 1 : share);
  }
  offset = offset + speed * seconds;
  speed = speed * std::pow(GlideLeft, seconds);
  if (Length(speed) < 10) speed = {};
  SetOffset(offset);
}

void ScrollView::Configure(Attributes& attributes) {
  Horizontal = attributes.Flag("horizontal", Horizontal);
  Vertical = attributes.Flag("vertical", Vertical);
  Centered = attributes.Flag("centered", Centered);
}

void PagedScroll::AddPage(Node& page) {
  page.SetParent(GetContent());
  pages.emplace_back(page);
  OnLateUpdate();
}

void PagedScroll::RemoveAllPages() {
  for (const auto& page : pages) {
    if (page) page->Destroy();
  }
  pages.clear();
  currentPage = 0;
  movement.Kill();
  SetOffset({});
}

// Pages follow the width of the view, which follows the window.
void PagedScroll::OnLateUpdate() {
  const Vec2 view = GetNode().GetSize();
  const Vec2 size{view.x * static_cast<float>(pages.size()), view.y};
  if (GetContent().GetSize() != size) {
    GetContent().SetSize(size);
    SetOffset({view.x * static_cast<float>(currentPage), 0});
  }
  const Rect content = GetContent().GetRect();
  for (std::size_t index = 0; index < pages.size(); ++index) {
    if (!pages[index]) continue;
    pages[index]->SetLocalPosition({content.x + view.x * (static_cast<float>(index) + 0.5f), content.Center().y});
  }
}

void PagedScroll::ShowPage(int page, bool animated) {
  if (page < 0 || page >= CountPages()) return;
  movement.Kill();
  speed = {};
  const float target = GetNode().GetSize().x * static_cast<float>(page);
  if (animated) {
    movement =
        TweenValue(*this, [this] { return GetOffset().x; }, [this](float x) { SetOffset({x, 0}); }, target, PageTime);
    movement.SetEase(Ease::OutCubic);
  } else {
    SetOffset({target, 0});
  }
  if (page == currentPage) return;
  currentPage = page;
  PageChanged.Raise(page);
}

// A step is a page, and so is a swipe on a touchpad, however many steps it reports.
void PagedScroll::OnWheel(Vec2 steps) {
  constexpr double Pause = 0.15;
  if (!Horizontal) return;
  const double now = GetStage().GetClock().UnscaledTime();
  if (!movement.IsActive() && now >= swipeEnd) {
    wheelSteps += steps.x != 0 ? steps.x : -steps.y;
    if (std::abs(wheelSteps) < 1) return;
    ShowPage(currentPage + (wheelSteps > 0 ? 1 : -1));
    wheelSteps = 0;
  }
  swipeEnd = now + Pause;
}

bool PagedScroll::TakesOverAfterDrag(Vec2 dragSpeed) {
  if (pages.empty()) return true;
  const float width = GetNode().GetSize().x;
  // A quick flick turns the page even when it was short.
  const float aim = GetOffset().x / width + std::clamp(dragSpeed.x / width * 0.25f, -0.5f, 0.5f);
  const int nearest = static_cast<int>(std::lround(aim));
  ShowPage(std::clamp(nearest, std::max(0, currentPage - 1), std::min(CountPages() - 1, currentPage + 1)));
  return true;
}

}  // namespace engine
