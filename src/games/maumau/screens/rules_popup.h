#pragma once

#include "foundation/view_loader.h"
#include "interfaces/market_service.h"
#include "match/screen/game_rules.h"
#include "match/widgets/card_widget.h"
#include "shell/texts/localization.h"

namespace maumau {

// Cards, and what each of them costs a player who still holds it at the end.
class MauMauRulesPopupCardView final : public engine::Component {
 public:
  // `cards` must all cost the same.
  void Init(const std::vector<int>& cards, const std::string& ruleSet);

 private:
  engine::Children<match::CardWidget> CardView;
  engine::Child<engine::Text> PenaltyPoints;
  BOOST_DESCRIBE_CLASS(MauMauRulesPopupCardView, (), (), (), (CardView, PenaltyPoints))
  base::Inject<shell::L10N> l10n;
};

// Explains a rule set with the player's own cards.
class MauMauGameRulesPopupPresenter final : public match::GameRulesPopupPresenter {
  void OnSetUiData() override;
  // In the lobby, no match has loaded them yet.
  void LoadCards();
  void ShowHowToPlay();
  void ShowSpecialCards();
  void ShowNormalCards();

  engine::Child<engine::Text> HeaderText;
  engine::Child<match::CardWidget> HowToCardFaceUp;
  engine::Children<match::CardWidget> HowToPlayable;
  engine::Child<engine::Node> NormalValueCardsContainer;
  engine::Child<MauMauRulesPopupCardView> SpecialCardNominateSuit, SpecialCardSkipNextPlayer,
      SpecialCardReverseDirection, SpecialCardDraw2Cards;
  BOOST_DESCRIBE_CLASS(MauMauGameRulesPopupPresenter, (match::GameRulesPopupPresenter), (), (),
                       (HeaderText, HowToCardFaceUp, HowToPlayable, NormalValueCardsContainer, SpecialCardNominateSuit,
                        SpecialCardSkipNextPlayer, SpecialCardReverseDirection, SpecialCardDraw2Cards))

  std::string ruleSet;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::ICardAssetLoadingStrategy> cardAssetLoadingStrategy;
  base::Inject<interfaces::IMarketService> marketService;
  base::Inject<shell::L10N> l10n;
};

}  // namespace maumau
