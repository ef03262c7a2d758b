#include "games/skat/skat_popups.h"

#include "games/skat/skat_ids.h"

namespace skat {

void SkatRuleSetSelectionPopupPresenter::OnLoaded() {
  PubRulesButton->Clicked.Subscribe(*this, [this] { Choose(SkatRuleSets::Pub); });
  TournamentRulesButton->Clicked.Subscribe(*this, [this] { Choose(SkatRuleSets::Tournament); });
}

void SkatRuleSetSelectionPopupPresenter::Choose(const char* ruleSet) {
  if (UiData && UiData->SelectedRuleSetAction) UiData->SelectedRuleSetAction(ruleSet, "", {});
  Close();
}

}  // namespace skat
