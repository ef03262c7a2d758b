#include "match/screen/game_rules.h"

#include "shared/design/tables.h"

namespace match {

void GameRulesPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  AlternativeCloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  pageGuide.Connect(*this, *Pages, *PaginationWidget, AlternativeCloseButton->GetNode(), NextButton.Get());
}

void GameRulesPopupPresenter::OnSetUiData() {
  BgSolid->SetActive(UiData->ShowSolidBackground);
  pageGuide.StartAnew();
}

void GameRulesPopupPresenter::OnClosed() {
  if (UiData->RulesClosedAction) UiData->RulesClosedAction();
}

std::string GameRulesPopupPresenter::GetRuleSet() const {
  if (!UiData->GameVariant.empty()) return UiData->GameVariant;
  const char* category = shared::TableGroupCategoryIds::FixedEntry;
  return ruleSetService->GetCurrentRuleSet(category, ruleSetService->GetDefaultRuleSetForTableGroupCategory(category));
}

bool GameRulesPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace match
