#pragma once

#include "meta_ui/onboarding/lobby_popups.h"

namespace interfaces {
struct UiCatalog;
}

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

struct SkatCardStyleSelectionPopupUiData : foundation::IUiData {
  std::function<void(const std::string& frontId, interfaces::DeckColorType deckColorType)> CardStyleSelectedAction;
};

// Lets a new player choose his cards.
class SkatCardStyleSelectionPopupPresenter final
    : public foundation::UiPresenterWith<SkatCardStyleSelectionPopupUiData> {
  void OnLoaded() override;
  void Offer(engine::Button& button, const char* frontId, interfaces::DeckColorType deckColorType);

  engine::Child<engine::Button> Bavarian, ClassicTwoColors, ClassicFourColors, ModernFourColors;
  BOOST_DESCRIBE_CLASS(SkatCardStyleSelectionPopupPresenter, (), (), (),
                       (Bavarian, ClassicTwoColors, ClassicFourColors, ModernFourColors))
};

}  // namespace skat
