#include "meta_ui/info_screen.h"

namespace meta_ui {

void InfoScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void InfoScreenPresenter::OnBeforeOpen() {
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

bool InfoScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

void GenericPagesInfoScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  AlternativeCloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  pageGuide.Connect(*this, *Pages, *PaginationWidget, AlternativeCloseButton->GetNode());
}

void UnlockItemWidget::Init(const std::string& iconName, const std::string& text) {
  ItemIconImage->SetItem(iconName);
  NameText->SetText(text);
}

}  // namespace meta_ui
