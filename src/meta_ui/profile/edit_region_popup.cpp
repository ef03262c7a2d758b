#include "meta_ui/profile/edit_region_popup.h"

#include <algorithm>

#include "shell/texts/loca_keys.h"
#include "shell/widgets/scroll_helpers.h"

namespace meta_ui {

void EditRegionPopupListItem::Init(const std::string& playerRegion) {
  PlayerRegion = playerRegion;
  RegionIndicatorWidget->Init(playerRegion);
  l10n->SetText(DescriptionText.Get(), shell::LocaKeyHelper::GetPlayerRegionFull(playerRegion));
  GetNode().Get<engine::Button>()->Clicked.Subscribe(*this, [this] { OnSelectRegion.Raise(PlayerRegion); });
}

void EditRegionPopupListItem::SetSelected(bool isSelected) {
  Background->SetActive(!isSelected);
  BackgroundSelected->SetActive(isSelected);
}

void EditRegionPopupPresenter::OnLoaded() {
  SaveButton->Clicked.Subscribe(*this, [this] { Save().Forget(); });
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void EditRegionPopupPresenter::OnBeforeOpen() {
  FillList();
  SelectRegion(playerProfileService->MyPublicProfile()->Region);
  ScrollToSelected().Forget();
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void EditRegionPopupPresenter::FillList() {
  items.clear();
  RegionList->GetContent().DestroyChildren();
  for (const std::string& region : playerRegionProvider->GetRegionsByMarket(marketService->Market())) {
    auto* item = viewLoader->Build("profile/RegionChoice", RegionList->GetContent()).Get<EditRegionPopupListItem>();
    item->Init(region);
    item->OnSelectRegion.Subscribe(*this, [this](const std::string& chosen) { SelectRegion(chosen); });
    items.push_back(item);
  }
}

void EditRegionPopupPresenter::SelectRegion(const std::string& region) {
  selectedRegion = region;
  RegionIndicatorWidget->Init(region);
  l10n->SetText(SelectedRegionText.Get(), shell::LocaKeyHelper::GetPlayerRegionFull(region));
  for (EditRegionPopupListItem* item : items) item->SetSelected(item->GetPlayerRegion() == region);
}

base::Task<> EditRegionPopupPresenter::ScrollToSelected() {
  // The list is laid out by then.
  co_await base::EndOfFrame();
  const auto selected = std::find_if(items.begin(), items.end(),
                                     [this](const auto* item) { return item->GetPlayerRegion() == selectedRegion; });
  if (selected == items.end()) co_return;
  shell::ScrollRectExtensions::ScrollToCenter(*RegionList, (*selected)->GetNode(), 0, shell::ScrollRectAxis::Vertical);
}

base::Task<> EditRegionPopupPresenter::Save() {
  if (selectedRegion != playerProfileService->MyPublicProfile()->Region) {
    co_await metaGameFunctions->SetPlayerRegion(
        {.PlayerRegion = selectedRegion, .Trigger = GetUiViewDefinition()->UiViewName});
  }
  Close();
}

bool EditRegionPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
