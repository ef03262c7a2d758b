#include "games/maumau/maumau_popups.h"

#include "engine/views/attributes.h"
#include "interfaces/ui_catalog.h"
#include "rules/maumau/rule_set.h"
#include "shared/config/markets.h"

namespace maumau {

using Rules = MauMauRuleSet;
using shared::MarketIds;

void MauMauRuleSetSelectionPopupPresenter::OnLoaded() {
  using enum interfaces::DeckColorType;
  Offer(InternationalModernTwoColorButton, Rules::CrazyEights, "Modern", TwoColors);
  Offer(InternationalSimplifiedFourColorButton, Rules::CrazyEights, "Simplified_Crazy8", FourColors);
  Offer(GermanyClassicTwoColorButton, Rules::German32, "Classic", TwoColors);
  Offer(GermanyModernTwoColorButton, Rules::German32, "Modern", TwoColors);
  Offer(GermanyModernFourColorButton, Rules::German32, "Modern", FourColors);
  Offer(GermanySimplifiedFourColorButton, Rules::German52, "Simplified", FourColors);
  Offer(FranceModernTwoColorButton, Rules::CrazyEights, "Modern", TwoColors);
  Offer(FranceSimplifiedFourColorButton, Rules::CrazyEights, "Simplified_Crazy8", FourColors);
}

void MauMauRuleSetSelectionPopupPresenter::Offer(const engine::Child<engine::Button>& button, const char* ruleSet,
                                                 const char* cardStyle, DeckColorType deckColorType) {
  if (!button.Get()) return;
  button->Clicked.Subscribe(*this, [this, ruleSet, cardStyle, deckColorType] {
    const auto data = UiData;
    Close();
    if (data && data->SelectedRuleSetAction) data->SelectedRuleSetAction(ruleSet, cardStyle, deckColorType);
  });
}

void MauMauRuleSetSelectionPopupPresenter::OnSetUiData() {
  const std::string market = marketService->Market();
  const bool isInternational = market == MarketIds::International || market == MarketIds::Usa;
  if (ContentInternational) ContentInternational->SetActive(isInternational);
  if (ContentGermany) ContentGermany->SetActive(market == MarketIds::Germany);
  if (ContentFrance) ContentFrance->SetActive(market == MarketIds::France);
  if (isInternational) ButtonToPressDuringIntegrationTest = InternationalSimplifiedFourColorButton.Get();
  if (market == MarketIds::Germany) ButtonToPressDuringIntegrationTest = GermanyModernFourColorButton.Get();
  if (market == MarketIds::France) ButtonToPressDuringIntegrationTest = FranceSimplifiedFourColorButton.Get();
}

// Closes only in the lobby: new players have to choose.
bool MauMauRuleSetSelectionPopupPresenter::BackButtonPressed() {
  if (GetUiViewDefinition() != &uiCatalog->RuleSelectionPopup) return false;
  Close();
  return true;
}

void MarketContent::Configure(engine::Attributes& attributes) {
  market = attributes.Text("market");
}

}  // namespace maumau
