#pragma once

#include "games/tarot/model/tarot_core_game_messages.h"
#include "games/tarot/table/tarot_card_view.h"
#include "games/tarot/table/tarot_piles.h"
#include "games/tarot/tarot_ids.h"
#include "match/piles/piles_presenter.h"

namespace tarot {

// The table of Tarot: deals each round, and shows how it is played.
class TarotPilesPresenter final : public match::PilesPresenter {
 public:
  TarotPilesPresenter() : match::PilesPresenter(AmountOfCards) {}

 private:
  static constexpr int AmountOfCards = 78;
  using Messages = TarotCoreGameBusMessages;

  void OnBeforeOpen() override;
  void Deal(const Messages::DealCards& message);
  void GatherInDealPile(const std::vector<DealCardInfoVo>& cards);
  void DealAnimated(const std::vector<DealCardInfoVo>& cards);
  void DealCard(const DealCardInfoVo& card);
  void TakeDog(const Messages::TakeDog& message);
  void MoveCards(const Messages::MoveCards& message);

  base::Inject<TarotPilesManager> pilesManager;
  base::Inject<TarotCardViewFactory> cardViewFactory;
  base::Inject<TarotAudioCatalog> tarotAudioCatalog;
};

}  // namespace tarot
