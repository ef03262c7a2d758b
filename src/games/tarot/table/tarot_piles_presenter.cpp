#include "games/tarot/table/tarot_piles_presenter.h"

namespace tarot {

void TarotPilesPresenter::OnBeforeOpen() {
  PilesPresenter::OnBeforeOpen();
  messageBus->Subscribe<Messages::DealCards>(WhileOpen(), [this](const auto& message) { Deal(message); });
  messageBus->Subscribe<Messages::FinishDealing>(WhileOpen(), [this](const auto&) { dealingSequence.Complete(); });
  messageBus->Subscribe<Messages::TakeDog>(WhileOpen(), [this](const auto& message) { TakeDog(message); });
  messageBus->Subscribe<Messages::MoveCards>(WhileOpen(), [this](const auto& message) { MoveCards(message); });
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

void TarotPilesPresenter::TakeDog(const Messages::TakeDog& message) {
  constexpr float TimeToLook = 1.5f;
  for (const TarotCardVo& card : message.Cards) cardViewFactory->GetCardView(card).UpdateCardView(true);
  dealingSequence = engine::Sequence(*this).AppendInterval(TimeToLook).Append([this, message] {
    match::PileView* hand = pilesManager->GetPileView(message.Hand);
    for (const TarotCardVo& card : message.Cards)
      pilesManager->MoveCardToPile(&cardViewFactory->GetCardView(card.Id), hand);
    if (hand) hand->Sort({});
  });
  if (message.MoveInstant) dealingSequence.Complete();
}

void TarotPilesPresenter::MoveCards(const Messages::MoveCards& message) {
  // The taker lays cards aside from his hand, so the dog must be there by now.
  dealingSequence.Complete();
  match::PileView* target = pilesManager->GetPileView(message.Target);
  for (const TarotCardVo& card : message.Cards)
    pilesManager->MoveCardToPile(&cardViewFactory->GetCardView(card), target);
  if (message.MoveInstant || message.Target.Type != TarotPileType::Trick) return;
  base::CallAfter(WhileOpen(), target->GetCardAnimationTime(), [this] {
    audioService->PlaySfx(tarotAudioCatalog->CardToTrick);
  }).Forget();
}

}  // namespace tarot
