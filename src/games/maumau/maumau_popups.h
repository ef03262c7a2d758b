#pragma once

#include "interfaces/market_service.h"
#include "meta_ui/onboarding/lobby_popups.h"

namespace interfaces {
struct UiCatalog;
}

namespace maumau {

// Asks which rules to play by, and new players also which cards to use. Each market has its own favourites.
class MauMauRuleSetSelectionPopupPresenter final
    : public foundation::UiPresenterWith<meta_ui::RuleSetSelectionPopupUiData> {
 public:
  // The button that automated play presses.
  engine::Button* ButtonToPressDuringIntegrationTest = nullptr;

 private:
  using DeckColorType = interfaces::DeckColorType;

  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;
  void Offer(const engine::Child<engine::Button>& button, const char* ruleSet, const char* cardStyle,
             DeckColorType deckColorType);

  engine::OptionalChild<engine::Node> ContentInternational, ContentGermany, ContentFrance;
  engine::OptionalChild<engine::Button> InternationalModernTwoColorButton, InternationalSimplifiedFourColorButton,
      GermanyClassicTwoColorButton, GermanyModernTwoColorButton, GermanyModernFourColorButton,
      GermanySimplifiedFourColorButton, FranceModernTwoColorButton, FranceSimplifiedFourColorButton;
  BOOST_DESCRIBE_CLASS(MauMauRuleSetSelectionPopupPresenter, (), (), (),
                       (ContentInternational, ContentGermany, ContentFrance, InternationalModernTwoColorButton,
                        InternationalSimplifiedFourColorButton, GermanyClassicTwoColorButton,
                        GermanyModernTwoColorButton, GermanyModernFourColorButton, GermanySimplifiedFourColorButton,
                        FranceModernTwoColorButton, FranceSimplifiedFourColorButton))

  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IMarketService> marketService;
};

// A part of the lobby that only players of one market see: market="germany"
class MarketContent final : public foundation::UiChildPresenter {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnBeforeOpen() override { GetNode().SetActive(marketService->Market() == market); }

  std::string market;
  base::Inject<interfaces::IMarketService> marketService;
  BOOST_DESCRIBE_CLASS(MarketContent, (foundation::UiChildPresenter), (), (), ())
};

}  // namespace maumau
