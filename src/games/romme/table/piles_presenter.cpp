#include "games/romme/table/piles_presenter.h"

#include <algorithm>

namespace romme {

void PilesPresenter::OnBeforeOpen() {
  for (RommePileView* pile : GetNode().GetAllInChildren<RommePileView>(true)) {
    if (!pile->AutoRegistration || pilesManager->IsPileViewRegistered(*pile)) continue;
    pilesManager->RegisterPileView(*pile);
    registeredPiles.push_back(pile);
  }
  messageBus->Subscribe<Messages::ResetPiles>(WhileOpen(), [this](const auto&) { dealingSequence.Kill(); });
  messageBus->Subscribe<Messages::DealCards>(WhileOpen(), [this](const auto& message) { Deal(message); });
  messageBus->Subscribe<Messages::FinishDealingInstantly>(WhileOpen(),
                                                          [this](const auto&) { dealingSequence.Complete(); });
  messageBus->Subscribe<Messages::MoveCard>(
      WhileOpen(), [this](const auto& message) { pilesManager->MoveCardToPile(message.Card.Id, message.Target); });
  messageBus->Subscribe<Messages::SetCardValues>(WhileOpen(),
                                                 [this](const auto& message) { SetCardValues(message.Card); });
  messageBus->Subscribe<interfaces::DeckSpriteMessages::Loaded>(
      WhileOpen(), [this](const auto&) { cardViewFactory->UpdateCardDeck(); });
}

// The next match finds a clean table, however this one was left.
void PilesPresenter::OnClosed() {
  dealingSequence.Kill();
  pilesManager->CollectAllCards(RommePileType::Temp);
  cardViewFactory->Reset();
  for (const RommePileView* pile : registeredPiles) pilesManager->UnregisterPileView(*pile);
  registeredPiles.clear();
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
  if (RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand()) hand->Sort({});
  dealingSequence = engine::Sequence(*this).Append([this] { FinishDealing(); });
}

// The card that is dealt first comes to lie on top.
void PilesPresenter::GatherInDrawPile(const std::vector<DealCardInfoVo>& cards) {
  RommePileView* drawPile = pilesManager->GetPileView(RommePileType::Draw);
  if (!drawPile) return;
  std::for_each(cards.rbegin(), cards.rend(), [&](const DealCardInfoVo& card) {
    RommeCardView& view = cardViewFactory->GetCardView(card.DealCardVo);
    const int top = drawPile->HasCardView(view) ? drawPile->AmountCards() - 1 : -1;
    pilesManager->MoveCardToPile(&view, drawPile, {.Position = top, .UpdateLayout = false});
  });
  drawPile->UpdateLayout(0);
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
