#include "games/skat/skat_popups.h"

#include "games/skat/skat_ids.h"
#include "interfaces/ui_catalog.h"
#include "rules/skat/state.h"

namespace skat {

using interfaces::DeckColorType;

void SkatRuleSetSelectionPopupPresenter::OnLoaded() {
  PubRulesButton->Clicked.Subscribe(*this, [this] { Choose(SkatRuleSet::KneipenSkat); });
  TournamentRulesButton->Clicked.Subscribe(*this, [this] { Choose(SkatRuleSet::TurnierSkat); });
}

void SkatRuleSetSelectionPopupPresenter::Choose(const char* ruleSet) {
  if (UiData && UiData->SelectedRuleSetAction) UiData->SelectedRuleSetAction(ruleSet, "", {});
  Close();
}

// Closes only in the lobby: new players have to choose.
bool SkatRuleSetSelectionPopupPresenter::BackButtonPressed() {
  if (GetUiViewDefinition() != &uiCatalog->RuleSelectionPopup) return false;
  Close();
  return true;
}

void SkatCardStyleSelectionPopupPresenter::OnLoaded() {
  Offer(*Bavarian, SkatDeckNames::Bavarian, DeckColorType::TwoColors);
  Offer(*ClassicTwoColors, SkatDeckNames::Classic, DeckColorType::TwoColors);
  Offer(*ClassicFourColors, SkatDeckNames::Classic, DeckColorType::FourColors);
  Offer(*ModernFourColors, SkatDeckNames::Modern, DeckColorType::FourColors);
}

void SkatCardStyleSelectionPopupPresenter::Offer(engine::Button& button, const char* frontId,
                                                 DeckColorType deckColorType) {
  button.Clicked.Subscribe(*this, [this, frontId, deckColorType] {
    const auto data = UiData;
    Close();
    if (data && data->CardStyleSelectedAction) data->CardStyleSelectedAction(frontId, deckColorType);
  });
}

}  // namespace skat
