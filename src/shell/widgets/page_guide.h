#pragma once

#include "engine/widgets/scroll_view.h"
#include "shell/widgets/carousel.h"

namespace shell {

// Keeps pages, their dots and the button to leave together: that stands on the last page.
class PageGuide {
 public:
  // Once the view is loaded: all nodes in the content become pages. The other pages may have a button to go on.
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
