#include "shell/widgets/carousel.h"

#include <algorithm>

#include "engine/motion/node_tweens.h"
#include "engine/stage.h"
#include "engine/views/attributes.h"
#include "foundation/view_loader.h"

namespace shell {

void PaginationWidget::Configure(engine::Attributes& attributes) {
  dotView = attributes.Text("dot", dotView);
}

void PaginationWidget::OnFirstFrame() {
  if (ButtonLeft) ButtonLeft->Clicked.Subscribe(*this, [this] { SelectPage(currentPage - 1); });
  if (ButtonRight) ButtonRight->Clicked.Subscribe(*this, [this] { SelectPage(currentPage + 1); });
}

void PaginationWidget::SetupPages(int count) {
  PaginationContainer->DestroyChildren();
  toggles.clear();
  for (int page = 0; page < count; ++page) {
    engine::Node& dot = viewLoader->Build(dotView, *PaginationContainer);
    toggles.push_back(dot.Get<engine::Toggle>());
    toggles.back()->SetInteractable(false);
  }
}

void PaginationWidget::SelectPage(int index) {
  if (index < 0 || index >= CountPages()) return;
  currentPage = index;
  for (int page = 0; page < CountPages(); ++page) toggles[static_cast<std::size_t>(page)]->SetOn(page == index);
  if (ButtonLeft) ButtonLeft->GetNode().SetActive(index != 0);
  if (ButtonRight) ButtonRight->GetNode().SetActive(index != CountPages() - 1);
  OnPageChanged.Raise(index);
}

void CarouselWidget::ClearPages() {
  Container->DestroyChildren();
  pages.clear();
}

void CarouselWidget::RefreshPaginationWidget() {
  Pagination->SetupPages(static_cast<int>(pages.size()));
  Pagination->GetNode().SetActive(pages.size() > 1);
}

void CarouselWidget::SetPage(int newIndex) {
  isMoving = false;
  if (pages.empty()) return;
  currentIndex = std::clamp(newIndex, 0, static_cast<int>(pages.size()) - 1);
  for (std::size_t index = 0; index < pages.size(); ++index) {
    engine::CanvasGroup& group = engine::GroupOf(*pages[index]);
    engine::KillTweens(*pages[index]);
    engine::KillTweens(group);
    group.Alpha = 1;
    group.FadesAsOne = true;
    pages[index]->SetAnchoredPosition({0, pages[index]->GetAnchoredPosition().y});
    pages[index]->SetActive(static_cast<int>(index) == currentIndex);
  }
  Pagination->SelectPage(currentIndex);
  StartAutoScroll();
}

void CarouselWidget::StartAutoScroll() {
  autoScrollActive = pages.size() > 1;
  nextAutoScrollTime = GetStage().GetClock().UnscaledTime() + AutoScrollDelay;
}

void CarouselWidget::OnUpdate() {
  const double now = GetStage().GetClock().UnscaledTime();
  if (!autoScrollActive || now <= nextAutoScrollTime) return;
  MovePage(-1);
  nextAutoScrollTime = now + AutoScrollDelay;
}

bool CarouselWidget::OnDragBegin(const engine::PointerEvent&) {
  beginDragTime = GetStage().GetClock().UnscaledTime();
  dragState = DragState::None;
  isTap = true;
  return true;
}

void CarouselWidget::OnDrag(const engine::PointerEvent& event) {
  StopAutoScroll();
  const engine::Vec2 way = event.Position - event.PressPosition;
  const double time = GetStage().GetClock().UnscaledTime() - beginDragTime;
  const bool isShort = engine::Length(way) < SwipeThreshold;
  isTap = isTap && isShort;
  if (time > TimeThreshold || isShort) {
    dragState = DragState::None;
  } else if (std::abs(way.x) > std::abs(way.y)) {
    dragState = way.x < 0 ? DragState::Left : DragState::Right;
  }
}

void CarouselWidget::OnDragEnd(const engine::PointerEvent& event) {
  const DragState ended = std::exchange(dragState, DragState::None);
  StartAutoScroll();
  if (event.IsCancelled) return;
  // A finger that barely moves counts as a tap.
  if (isTap) OnClick(event);
  if (ended == DragState::Left) MovePage(-1);
  if (ended == DragState::Right) MovePage(1);
}

void CarouselWidget::MovePage(int direction) {
  const int count = static_cast<int>(pages.size());
  if (count <= 1 || isMoving) return;
  autoScrollActive = false;
  isMoving = true;
  const float width = GetNode().GetSize().x;
  engine::Node& old = CurrentPage();
  ButtonFeel::Reset(old);
  currentIndex = (currentIndex - direction + count) % count;
  engine::Node& next = CurrentPage();

  // Tiles would be cut off at the edge of the carousel, so they are transparent there: the old one fades out before the
  // next one fades in.
  constexpr float FadeTime = PageTurnSpeed / 2;
  engine::FadeTo(engine::GroupOf(old), 0, FadeTime);
  engine::MoveAnchoredTo(old, {width * static_cast<float>(direction), old.GetAnchoredPosition().y}, PageTurnSpeed)
      .SetEase(engine::Ease::InCubic)
      .OnComplete([this, &old] {
        old.SetActive(false);
        isMoving = false;
        StartAutoScroll();
      });
  const float height = next.GetAnchoredPosition().y;
  next.SetActive(true);
  next.SetAnchoredPosition({-width * static_cast<float>(direction), height});
  engine::GroupOf(next).Alpha = 0;
  engine::FadeTo(engine::GroupOf(next), 1, FadeTime).SetDelay(FadeTime);
  engine::MoveAnchoredTo(next, {0, height}, PageTurnSpeed).SetEase(engine::Ease::OutCubic);
  Pagination->SelectPage(currentIndex);
}

// At most one tile is visible in a slide: the old one fades out before the next one fades in.
int CarouselWidget::FindSeenPage() const {
  const auto isSeen = [](engine::Node* page) { return page->IsActive() && engine::GroupOf(*page).Alpha > 0; };
  const auto seen = std::ranges::find_if(pages, isSeen);
  return seen == pages.end() ? currentIndex : static_cast<int>(seen - pages.begin());
}

// A touch is meant for the visible tile: it stays, or comes back when it was about to leave.
void CarouselWidget::OnPointerDown(const engine::PointerEvent&) {
  if (pages.empty()) return;
  if (isMoving) SetPage(FindSeenPage());
  StopAutoScroll();
  ButtonFeel::Bounce(CurrentPage(), ButtonFeel::Scale);
}

void CarouselWidget::OnPointerUp(const engine::PointerEvent&) {
  if (pages.empty()) return;
  ButtonFeel::Bounce(CurrentPage(), 1);
  StartAutoScroll();
}

void CarouselWidget::OnClick(const engine::PointerEvent&) {
  if (pages.empty()) return;
  auto* button = CurrentPage().GetInChildren<engine::Button>();
  if (!button) return;
  feel.PlayClick();
  button->Click();
}

}  // namespace shell
