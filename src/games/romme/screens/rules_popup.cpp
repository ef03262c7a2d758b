#include "games/romme/screens/rules_popup.h"

#include "shared/design/tables.h"
#include "shell/texts/loca_keys.h"

namespace romme {

void RommeGameRulesPopupPresenter::OnSetUiData() {
  GameRulesPopupPresenter::OnSetUiData();
  const char* category = shared::TableGroupCategoryIds::FixedEntry;
  const std::string usualRules = ruleSetService->GetDefaultRuleSetForTableGroupCategory(category);
  const std::string ruleSet =
      UiData->GameVariant.empty() ? ruleSetService->GetCurrentRuleSet(category, usualRules) : UiData->GameVariant;
  l10n->SetText(HeaderText.Get(), shell::LocaKeyHelper::GetRuleSetNameKey(ruleSet));
  l10n->SetText(ExtendText.Get(), "RommeRules.ExtendCopy." + ruleSet);
  l10n->SetText(JokerText.Get(), "RommeRules.JokerCopy." + ruleSet);
}

}  // namespace romme
