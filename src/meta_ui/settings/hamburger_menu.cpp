#include "meta_ui/settings/hamburger_menu.h"

#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace meta_ui {

using interfaces::UiCanvasList;

void HamburgerMenuPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  Add(FaqButton.Get(), [this] { helpshiftService->ShowFaqs(); });
  Add(SupportButton.Get(), [this] { helpshiftService->ShowConversation(); });
  Add(SettingsButton.Get(), [this] { uiSystem->Open(uiCatalog->SettingsPopup, UiCanvasList::Popups); });
  Add(ShareButton.Get(), [this] { nativeSharingService->ShareGenericAppRecommendation(); });
  Add(RulesButton.Get(),
      [this] { uiSystem->Open(uiCatalog->GameRulesPopup, UiCanvasList::Popups, interfaces::GameRulesPopupUiData{}); });
  Add(HelpshiftRulesButton.Get(), [this] { helpshiftService->ShowGameInstructions(); });
  if (RulesButton) RulesButton->GetNode().SetActive(viewFiles->Exists(uiCatalog->GameRulesPopup.AssetReference));
}

void HamburgerMenuPresenter::OnBeforeOpen() {
  SupportButton->GetNode().SetActive(helpshiftSettings->HasContact());
  // A recommendation without an address leads nowhere.
  ShareButton->GetNode().SetActive(!gameConfig->LandingPageUrl.empty());
}

void HamburgerMenuPresenter::Add(engine::Button* button, std::function<void()> action) {
  if (!button) return;
  button->Clicked.Subscribe(*this, [this, action = std::move(action)] {
    action();
    Close();
  });
}

bool HamburgerMenuPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
