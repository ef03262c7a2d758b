#include "games/romme/table/piles_presenter.h"

namespace romme {

void PilesPresenter::OnBeforeOpen() {
  match::PilesPresenter::OnBeforeOpen();
  messageBus->Subscribe<Messages::ResetPiles>(WhileOpen(), [this](const auto&) { dealingSequence.Kill(); });
  messageBus->Subscribe<Messages::DealCards>(WhileOpen(), [this](const auto& message) { Deal(message); });
  messageBus->Subscribe<Messages::FinishDealingInstantly>(WhileOpen(),
                                                          [this](const auto&) { dealingSequence.Complete(); });
  messageBus->Subscribe<Messages::MoveCard>(
      WhileOpen(), [this](const auto& message) { pilesManager->MoveCardToPile(message.Card.Id, message.Target); });
  messageBus->Subscribe<Messages::SetCardValues>(WhileOpen(),
                                                 [this](const auto& message) { SetCardValues(message.Card); });
}

void PilesPresenter::SetCardValues(const RommeCardVo& card) {
  RommeCardView& view = cardViewFactory->GetCardView(card);
  view.UpdateCardView(true);
  RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  if (hand && hand->HasCardView(view)) hand->CardValueChanged();
}

void PilesPresenter::Deal(const Messages::DealCards& message) {
  dealingSequence.Kill();
  GatherInDrawPile(message.DealCardInfoList);
  if (!message.MoveInstant) return DealAnimated(message);
  for (const DealCardInfoVo& card : message.DealCardInfoList) DealCard(card, false, false);
  RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  if (message.SortCards && hand) hand->Sort({});
  dealingSequence = engine::Sequence(*this).Append([this] { FinishDealing(); });
}

void PilesPresenter::GatherInDrawPile(const std::vector<DealCardInfoVo>& cards) {
  std::vector<match::PileCardView*> views;
  for (const DealCardInfoVo& card : cards) views.push_back(&cardViewFactory->GetCardView(card.DealCardVo));
  GatherCards(views, pilesManager->GetPileView(RommePileType::Draw));
}

void PilesPresenter::DealAnimated(const Messages::DealCards& message) {
  constexpr float FirstCard = 1;
  constexpr float DealingDelayIncrementSmall = 0.05f;
  constexpr float DealingDelayIncrementBig = 0.1f;
  constexpr float PauseBeforeDiscard = 0.2f;
  engine::Sequence sequence(*this);
  float time = FirstCard;
  const RommePileVo* previousTarget = nullptr;
  for (const DealCardInfoVo& card : message.DealCardInfoList) {
    const RommePileVo& target = card.TargetPileVo;
    if (!previousTarget) previousTarget = &target;
    if (target.Type == RommePileType::Draw) continue;
    const bool isDiscard = target.Type == RommePileType::Discard;
    const bool isNext = target != *previousTarget;
    if (isNext) time += DealingDelayIncrementBig;
    if (isDiscard) time += PauseBeforeDiscard;
    sequence.Insert(time, [this, card, playSound = isNext || isDiscard, sortCards = message.SortCards] {
      DealCard(card, playSound, sortCards);
    });
    previousTarget = &target;
    time += DealingDelayIncrementSmall;
  }
  sequence.Append([this] { FinishDealing(); });
  dealingSequence = sequence;
}

void PilesPresenter::DealCard(const DealCardInfoVo& card, bool playSound, bool sortCards) {
  const RommePileVo& target = card.TargetPileVo;
  if (target.Type != RommePileType::Draw) pilesManager->MoveCardToPile(card.DealCardVo.Id, target);
  RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  if (sortCards && hand && target.Type == RommePileType::PlayerHand) hand->Sort({});
  if (playSound) audioService->PlaySfx(rommeAudioCatalog->PlaceCard);
}

void PilesPresenter::FinishDealing() {
  clientModel->SetClientState(ClientState::Idle);
  messageBus->Publish(Messages::DealingCardsFinished{});
}

}  // namespace romme
