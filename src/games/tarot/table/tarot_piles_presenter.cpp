#include "games/tarot/table/tarot_piles_presenter.h"

namespace tarot {

void TarotPilesPresenter::OnBeforeOpen() {
  PilesPresenter::OnBeforeOpen();
  messageBus->Subscribe<Messages::DealCards>(WhileOpen(), [this](const auto& message) { Deal(message); });
  messageBus->Subscribe<Messages::FinishDealing>(WhileOpen(), [this](const auto&) { dealingSequence.Complete(); });
}

void TarotPilesPresenter::Deal(const Messages::DealCards& message) {
  dealingSequence.Kill();
  pilesManager->ClearTable();
  GatherInDealPile(message.DealCardInfoList);
  if (!message.MoveInstant) return DealAnimated(message.DealCardInfoList);
  for (const DealCardInfoVo& card : message.DealCardInfoList) DealCard(card);
}

void TarotPilesPresenter::GatherInDealPile(const std::vector<DealCardInfoVo>& cards) {
  std::vector<match::PileCardView*> views;
  for (const DealCardInfoVo& card : cards) views.push_back(&cardViewFactory->GetCardView(card.CardVo));
  GatherCards(views, pilesManager->GetPileView({TarotPileType::Deal}));
}

void TarotPilesPresenter::DealAnimated(const std::vector<DealCardInfoVo>& cards) {
  constexpr float PauseBeforeDeal = 1;
  constexpr float PauseInPacket = 0.05f;
  constexpr float PauseBeforePacket = 0.1f;
  engine::Sequence sequence(*this);
  float time = PauseBeforeDeal;
  const TarotPileVo* previousTarget = nullptr;
  for (const DealCardInfoVo& card : cards) {
    const bool startsPacket = !previousTarget || card.TargetPileVo != *previousTarget;
    previousTarget = &card.TargetPileVo;
    time += startsPacket ? PauseBeforePacket : PauseInPacket;
    sequence.Insert(time, [this, card, startsPacket] {
      DealCard(card);
      if (startsPacket) audioService->PlaySfx(tarotAudioCatalog->PlaceCard);
    });
  }
  dealingSequence = sequence;
}

void TarotPilesPresenter::DealCard(const DealCardInfoVo& card) {
  pilesManager->MoveCardToPile(&cardViewFactory->GetCardView(card.CardVo.Id),
                               pilesManager->GetPileView(card.TargetPileVo));
}

}  // namespace tarot
