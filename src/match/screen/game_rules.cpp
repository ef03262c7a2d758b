#include "match/screen/game_rules.h"

namespace match {

void GameRulesPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  AlternativeCloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  pageGuide.Connect(*this, *Pages, *PaginationWidget, AlternativeCloseButton->GetNode(), NextButton.Get());
}

void GameRulesPopupPresenter::OnClosed() {
  if (UiData->RulesClosedAction) UiData->RulesClosedAction();
}

bool GameRulesPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace match
