#include "games/maumau/table/maumau_piles.h"

#include <algorithm>

#include "engine/views/attributes.h"

namespace maumau {

using match::CardView;

namespace {

// Of the discarded cards; those below can't be seen.
constexpr std::size_t CardsShown = 5;

}  // namespace

void MauMauDrawLocation::AddCard(CardView& card, bool instant, bool playSound) {
  card.Id = -1;
  CardLocation::AddCard(card, instant, playSound);
}

void MauMauDrawLocation::CardAtFinalPosition(CardView& card) {
  card.IsVisible = false;
  card.RefreshView(ShadowType);
}

void MauMauDiscardCardLocation::AddCard(CardView& card, bool instant, bool playSound) {
  card.FliesHigh = card.IsGlowing;
  CardLocation::AddCard(card, instant, playSound);
}

void MauMauDiscardCardLocation::PositionCard(CardView& card, float duration) {
  match::CardPose pose;
  if (cardViews.size() > 1) {
    const auto between = [this](float limit) { return limit * static_cast<float>(2 * random.NextDouble() - 1); };
    pose.Position = {between(PositionRandomOffset), between(PositionRandomOffset)};
    pose.Rotation = between(RotationRandomOffset);
  }
  if (card.FliesHigh) {
    duration *= 2;
    card.IsGlowing = true;
    card.RefreshView(ShadowType);
  }
  card.MoveTo(pose, duration, [this, &card] { CardAtFinalPosition(card); });
}

void MauMauDiscardCardLocation::CardAtFinalPosition(CardView& card) {
  card.FliesHigh = card.IsGlowing = false;
  card.RefreshView(ShadowType);
  // Several may have been covered since the last card landed.
  for (std::size_t index = 0; index + CardsShown < cardViews.size(); ++index) {
    if (std::exchange(cardViews[index]->IsVisible, false)) cardViews[index]->RefreshView(ShadowType);
  }
}

void MauMauDiscardCardLocation::KeepOnly(CardView& card) {
  cardViews = {&card};
  card.MoveTo({}, 0);
}

void MauMauDiscardCardLocation::LiftLowestCard(bool lift) {
  constexpr float Height = 60;
  if (!cardViews.empty()) cardViews.front()->MoveTo({{0, lift ? Height : 0}}, CardAnimationDuration);
}

void MauMauDeckView::Configure(engine::Attributes& attributes) {
  cardsPerBack = static_cast<int>(attributes.Number("cards-per-back", 1));
}

void MauMauDeckView::OnFirstFrame() {
  RefreshDeckAsset();
  messageBus->Subscribe<interfaces::DeckSpriteMessages::Loaded>(*this, [this](const auto&) { RefreshDeckAsset(); });
}

void MauMauDeckView::RefreshDeckAsset() {
  const interfaces::DeckSprites& sprites = cardSpritesService->GetDeckSprites();
  for (engine::Image* image : CardImage) image->SetSprite(sprites.BackCard);
  for (engine::Image* image : CardShadowImage) image->SetSprite(sprites.Shadow);
}

void MauMauDeckView::SetNumberOfCards(int cards) {
  const auto backs = static_cast<std::size_t>((cards + cardsPerBack - 1) / cardsPerBack);
  for (auto* images : {&CardImage, &CardShadowImage}) {
    for (std::size_t index = 0; index < images->size(); ++index) (*images)[index].GetNode().SetActive(index < backs);
  }
}

void MauMauCenterCardsPresenter::OnBeforeOpen() {
  messageBus->Subscribe<Messages::RoundStarted>(WhileOpen(), [this](const auto& message) { OnRoundStarted(message); });
  messageBus->Subscribe<Messages::Reshuffle>(WhileOpen(), [this](const auto& message) { OnReshuffle(message); });
  messageBus->Subscribe<Messages::NumberOfCardsOnDrawPileChanged>(
      WhileOpen(), [this](const auto& message) { OnNumberOfCardsOnDrawPileChanged(message); });
  messageBus->Subscribe<Messages::DealPlaceDiscardCard>(WhileOpen(), [this](const auto& message) {
    messageBus->Publish(Messages::VisualizationMoveCard{
        .Source = SimMauMauCardLocation::Draw, .Target = SimMauMauCardLocation::Discard, .CardId = message.CardId});
  });
}

void MauMauCenterCardsPresenter::OnRoundStarted(const Messages::RoundStarted& message) {
  EndReshuffle();
  amountCardsOnDrawpile = message.ClientDataModel->CurrentRound().NumberOfCardsOnDrawPile;
  DeckView->SetNumberOfCards(amountCardsOnDrawpile);
  if (!message.MoveInstant) ShowShuffle();
}

void MauMauCenterCardsPresenter::ShowShuffle() {
  audioService->PlaySfx(audioCatalog->Shuffle);
  ShufflePlayer->Play("Shuffle");
}

void MauMauCenterCardsPresenter::OnNumberOfCardsOnDrawPileChanged(
    const Messages::NumberOfCardsOnDrawPileChanged& message) {
  amountCardsOnDrawpile = message.Amount;
  // During a reshuffle, ShowReshuffle() does this once the cards have arrived.
  if (reshuffling.IsDone()) DeckView->SetNumberOfCards(amountCardsOnDrawpile);
}

void MauMauCenterCardsPresenter::OnReshuffle(const Messages::Reshuffle& message) {
  EndReshuffle();
  MoveDiscardedCards(message.TopDiscardCardId, message.MoveInstant);
  if (!message.MoveInstant) reshuffling = ShowReshuffle();
}

void MauMauCenterCardsPresenter::MoveDiscardedCards(int topCardId, bool instant) {
  for (CardView* card : Discard->RemoveAllCards()) {
    if (card->Id == topCardId) {
      Discard->KeepOnly(*card);
    } else {
      Draw->AddCard(*card, instant || !card->IsVisible, false);
    }
  }
}

base::Routine MauMauCenterCardsPresenter::ShowReshuffle() {
  Discard->LiftLowestCard(true);
  co_await base::RealSeconds(match::CardLocation::CardAnimationDuration);
  DeckView->SetNumberOfCards(amountCardsOnDrawpile);
  ShowShuffle();
  co_await base::RealSeconds(ShufflePlayer->GetLength("Shuffle"));
  Discard->LiftLowestCard(false);
}

void MauMauCenterCardsPresenter::EndReshuffle() {
  if (reshuffling.IsDone()) return;
  reshuffling.Stop();
  Discard->LiftLowestCard(false);
  DeckView->SetNumberOfCards(amountCardsOnDrawpile);
}

}  // namespace maumau
