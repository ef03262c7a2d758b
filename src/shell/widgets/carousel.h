#pragma once

#include <vector>

#include "engine/pointer.h"
#include "engine/views/parts.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"
#include "shell/widgets/buttons.h"

namespace shell {

// A row of dots that tells which page is shown, with arrows where the view has them.
class PaginationWidget final : public engine::Component {
 public:
  base::Event<int> OnPageChanged;

  // One dot for each page, none of them on.
  void SetupPages(int count);
  // A page that does not exist changes nothing.
  void SelectPage(int index);
  int GetCurrentPage() const { return currentPage; }
  int CountPages() const { return static_cast<int>(toggles.size()); }
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override;

  engine::Child<engine::Node> PaginationContainer;
  engine::OptionalChild<engine::Button> ButtonLeft, ButtonRight;
  std::string dotView = "kit/PageDot";
  std::vector<engine::Toggle*> toggles;
  int currentPage = 0;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(PaginationWidget, (), (), (), (PaginationContainer, ButtonLeft, ButtonRight))
};

// Large tiles that change by themselves or by a swipe; a tap presses the tile's button. Derived classes add the pages.
class CarouselWidget : public foundation::UiChildPresenter, public engine::PointerTarget, public engine::DragTarget {
 public:
  static constexpr float TimeThreshold = 0.5f;
  static constexpr float SwipeThreshold = 40;
  static constexpr float PageTurnSpeed = 0.3f;
  static constexpr float AutoScrollDelay = 4;

  CarouselWidget() { UpdateEveryFrame(); }

  void SetPage(int newIndex);
  int GetCurrentIndex() const { return currentIndex; }
  void StartAutoScroll();
  void StopAutoScroll() { autoScrollActive = false; }
  void MoveLeft() { MovePage(-1); }
  void MoveRight() { MovePage(1); }

  bool OnDragBegin(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnDragEnd(const engine::PointerEvent& event) override;
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void OnClick(const engine::PointerEvent& event) override;

 protected:
  void ClearPages();
  void RefreshPaginationWidget();

  engine::Child<engine::Node> Container;
  engine::Child<PaginationWidget> Pagination;
  std::vector<engine::Node*> pages;

 private:
  enum class DragState { None, Left, Right };

  void OnUpdate() override;
  void MovePage(int direction);
  engine::Node& CurrentPage() const { return *pages[static_cast<std::size_t>(currentIndex)]; }
  int FindSeenPage() const;

  DragState dragState = DragState::None;
  // The finger has not left the place that it touched.
  bool isTap = false;
  double beginDragTime = 0;
  double nextAutoScrollTime = 0;
  bool autoScrollActive = true;
  bool isMoving = false;
  int currentIndex = 0;
  ButtonFeel feel;
  BOOST_DESCRIBE_CLASS(CarouselWidget, (foundation::UiChildPresenter), (), (Container, Pagination), ())
};

}  // namespace shell
