#include "shell/widgets/page_guide.h"

namespace shell {

void PageGuide::Connect(const base::Owner& presenter, engine::PagedScroll& viewPages, PaginationWidget& viewDots,
                        engine::Node& viewLeaveButton, engine::Button* viewNextButton) {
  pages = &viewPages;
  dots = &viewDots;
  leaveButton = &viewLeaveButton;
  nextButton = viewNextButton;
  std::vector<engine::Node*> nodes;
  for (const auto& page : pages->GetContent().GetChildren()) nodes.push_back(page.get());
  for (engine::Node* node : nodes) pages->AddPage(*node);
  pages->PageChanged.Subscribe(presenter, [this](int page) {
    dots->SelectPage(page);
    ShowButtons();
  });
  dots->OnPageChanged.Subscribe(presenter, [this](int page) { pages->ShowPage(page); });
  if (nextButton) nextButton->Clicked.Subscribe(presenter, [this] { pages->ShowPage(pages->GetCurrentPage() + 1); });
}

void PageGuide::StartAnew() {
  const int count = pages->CountPages();
  for (const auto& page : pages->GetContent().GetChildren()) page->SetActive(true);
  pages->Horizontal = count > 1;
  pages->ShowPage(0, false);
  dots->SetupPages(count);
  dots->SelectPage(0);
  dots->GetNode().SetActive(count > 1);
  ShowButtons();
}

void PageGuide::ShowButtons() {
  const bool isLast = pages->CountPages() == pages->GetCurrentPage() + 1;
  leaveButton->SetActive(isLast);
  if (nextButton) nextButton->GetNode().SetActive(!isLast);
}

}  // namespace shell
