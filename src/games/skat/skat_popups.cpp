#include "games/skat/skat_popups.h"

#include "rules/skat/state.h"

namespace skat {

void SkatRuleSetSelectionPopupPresenter::OnLoaded() {
  PubRulesButton->Clicked.Subscribe(*this, [this] { Choose(SkatRuleSet::KneipenSkat); });
  TournamentRulesButton->Clicked.Subscribe(*this, [this] { Choose(SkatRuleSet::TurnierSkat); });
}

void SkatRuleSetSelectionPopupPresenter::Choose(const char* ruleSet) {
  if (UiData && UiData->SelectedRuleSetAction) UiData->SelectedRuleSetAction(ruleSet, "", {});
  Close();
}

// In the lobby there is a choice already; new players have to make one.
bool SkatRuleSetSelectionPopupPresenter::BackButtonPressed() {
  if (GetUiViewDefinition() != &uiCatalog->RuleSelectionPopup) return false;
  Close();
  return true;
}

}  // namespace skat
