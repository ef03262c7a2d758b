#pragma once

#include "games/romme/romme_ids.h"
#include "games/romme/table/romme_card_view_factory.h"
#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "games/romme/table/romme_piles_manager.h"
#include "match/piles/pile_layouters.h"
#include "match/piles/piles_presenter.h"

namespace romme {

// Ends the glow of a hand's last card when it arrives here.
class RommePileLayouterDiscard final : public match::PileLayouterDiscard {
  void OnCardTransitionComplete(match::PileCardView& card) override {
    PileLayouterDiscard::OnCardTransitionComplete(card);
    RommeCardView::Of(card).FinishLastCardEffect();
  }
  BOOST_DESCRIBE_CLASS(RommePileLayouterDiscard, (match::PileLayouterDiscard), (), (), ())
};

// The table of Romme: deals each round and moves single cards.
class PilesPresenter final : public match::PilesPresenter {
 public:
  PilesPresenter() : match::PilesPresenter(AmountOfCards) {}

 private:
  static constexpr int AmountOfCards = 110;
  using Messages = RommeCoreGameBusMessages;

  void OnBeforeOpen() override;

  void Deal(const Messages::DealCards& message);
  void GatherInDrawPile(const std::vector<DealCardInfoVo>& cards);
  void DealAnimated(const Messages::DealCards& message);
  void DealCard(const DealCardInfoVo& card, bool playSound, bool sortCards);
  void FinishDealing();
  void SetCardValues(const RommeCardVo& card);

  base::Inject<RommePilesManager> pilesManager;
  base::Inject<RommeCardViewFactory> cardViewFactory;
  base::Inject<RommeClientModel> clientModel;
  base::Inject<RommeAudioCatalog> rommeAudioCatalog;
};

}  // namespace romme
