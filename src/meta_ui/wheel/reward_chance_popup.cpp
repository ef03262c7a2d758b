#include "meta_ui/wheel/reward_chance_popup.h"

#include <algorithm>

#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

// Chances are tenths of a per cent.
void RewardChancePopupItemView::Show(const shared::DropTableEntry& entry) {
  PrizeText->SetText(shell::LocaKeyHelper::GetItemIconAmountText(entry.Item));
  ChanceText->SetText(shell::GetFormattedPercent(entry.Chance / 10.0));
}

void RewardChancePopupPresenter::OnLoaded() {
  ConfirmButton->Clicked.Subscribe(*this, [this] { Close(); });
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void RewardChancePopupPresenter::OnSetUiData() {
  std::vector<shared::DropTableEntry> entries = UiData->DropTableEntries;
  std::stable_sort(entries.begin(), entries.end(),
                   [](const auto& left, const auto& right) { return left.Chance > right.Chance; });
  for (std::size_t index = 0; index < Items.size(); ++index) {
    Items[index].GetNode().SetActive(index < entries.size());
    if (index < entries.size()) Items[index].Show(entries[index]);
  }
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

bool RewardChancePopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
