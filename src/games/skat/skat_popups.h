#pragma once

#include "meta_ui/onboarding/lobby_popups.h"

namespace skat {

// Pub or tournament rules.
class SkatRuleSetSelectionPopupPresenter final
    : public foundation::UiPresenterWith<meta_ui::RuleSetSelectionPopupUiData> {
  void OnLoaded() override;
  bool BackButtonPressed() override;
  void Choose(const char* ruleSet);

  base::Inject<interfaces::UiCatalog> uiCatalog;
  engine::Child<engine::Button> PubRulesButton, TournamentRulesButton;
  BOOST_DESCRIBE_CLASS(SkatRuleSetSelectionPopupPresenter, (), (), (), (PubRulesButton, TournamentRulesButton))
};

}  // namespace skat
