#include "meta_ui/info_screen.h"

namespace meta_ui {

void GenericPagesInfoScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  AlternativeCloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  std::vector<engine::Node*> pages;
  for (const auto& page : Pages->GetContent().GetChildren()) pages.push_back(page.get());
  for (engine::Node* page : pages) Pages->AddPage(*page);
  Pages->PageChanged.Subscribe(*this, [this](int page) {
    PaginationWidget->SelectPage(page);
    ShowCloseButton();
  });
  PaginationWidget->OnPageChanged.Subscribe(*this, [this](int page) { Pages->ShowPage(page); });
}

void GenericPagesInfoScreenPresenter::OnBeforeOpen() {
  const int count = Pages->CountPages();
  for (const auto& page : Pages->GetContent().GetChildren()) page->SetActive(true);
  Pages->Horizontal = count > 1;
  Pages->ShowPage(0, false);
  PaginationWidget->SetupPages(count);
  PaginationWidget->SelectPage(0);
  PaginationWidget->GetNode().SetActive(count > 1);
  ShowCloseButton();
}

void GenericPagesInfoScreenPresenter::ShowCloseButton() {
  AlternativeCloseButton->GetNode().SetActive(Pages->CountPages() == Pages->GetCurrentPage() + 1);
}

void UnlockItemWidget::Init(const std::string& iconName, const std::string& text) {
  ItemIconImage->SetItem(iconName);
  NameText->SetText(text);
}

}  // namespace meta_ui
