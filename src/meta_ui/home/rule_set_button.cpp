#include "meta_ui/home/rule_set_button.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/onboarding/lobby_popups.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using shared::TableGroupCategoryIds;

void RuleSetSelectionButtonWidget::OnLoaded() {
  RuleSelectionButton->Clicked.Subscribe(*this, [this] {
    RuleSetSelectionPopupUiData data;
    data.SelectedRuleSetAction = [this](const std::string& ruleSetId, const std::string&,
                                        std::optional<interfaces::DeckColorType>) {
      ruleSetService->SetRuleSet(TableGroupCategoryIds::FixedEntry, ruleSetId);
      Refresh();
    };
    uiSystem->Open(uiCatalog->RuleSelectionPopup, interfaces::UiCanvasList::Popups, std::move(data));
  });
}

void RuleSetSelectionButtonWidget::Refresh() {
  const std::string category = TableGroupCategoryIds::FixedEntry;
  const std::string ruleSet =
      ruleSetService->GetCurrentRuleSet(category, ruleSetService->GetDefaultRuleSetForTableGroupCategory(category));
  l10n->SetText(RuleSelectionButtonText.Get(), shell::LocaKeyHelper::GetRuleSetNameKey(ruleSet));
}

}  // namespace meta_ui
