#pragma once

#include "engine/widgets/scroll_view.h"
#include "shell/widgets/carousel.h"

namespace shell {

// Keeps pages, their dots and the leave button in step. The leave button is only on the last page.
class PageGuide {
 public:
  // Call this when the view is loaded: all nodes in the content become pages. The last one hides the next button.
  void Connect(const base::Owner& presenter, engine::PagedScroll& viewPages, PaginationWidget& viewDots,
               engine::Node& viewLeaveButton, engine::Button* viewNextButton = nullptr);
  void StartAnew();

 private:
  void ShowButtons();

  engine::PagedScroll* pages = nullptr;
  PaginationWidget* dots = nullptr;
  engine::Node* leaveButton = nullptr;
  engine::Button* nextButton = nullptr;
};

}  // namespace shell
