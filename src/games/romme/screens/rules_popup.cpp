#include "games/romme/screens/rules_popup.h"

#include "shell/texts/loca_keys.h"

namespace romme {

void RommeGameRulesPopupPresenter::OnSetUiData() {
  GameRulesPopupPresenter::OnSetUiData();
  const std::string ruleSet = GetRuleSet();
  l10n->SetText(HeaderText.Get(), shell::LocaKeyHelper::GetRuleSetNameKey(ruleSet));
  l10n->SetText(ExtendText.Get(), "RommeRules.ExtendCopy." + ruleSet);
  l10n->SetText(JokerText.Get(), "RommeRules.JokerCopy." + ruleSet);
}

}  // namespace romme
