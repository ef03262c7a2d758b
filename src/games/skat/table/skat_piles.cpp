#include "games/skat/table/skat_piles.h"

namespace skat {

using match::CardView;
using Messages = SkatCoreGameMessages;

void SkatDeckLocation::OnCreated() {
  ForceUpsideDown = true;
  messageBus->Subscribe<Messages::DealStarted>(*this, [this](const auto& message) {
    if (message.MoveInstant) return;
    audioService->PlaySfx(skatAudioCatalog->Shuffle);
    ShufflePlayer->Play("Shuffle");
  });
}

void SkatDeckLocation::AddCard(CardView& card, bool instant, bool playSound) {
  CardLocation::AddCard(card, instant, playSound);
  RefreshDeckView();
}

void SkatDeckLocation::CardAtFinalPosition(CardView& card) {
  card.IsVisible = false;
  card.RefreshView(ShadowType);
}

CardView* SkatDeckLocation::RemoveCard(int id, bool instant) {
  CardView* card = CardLocation::RemoveCard(id, instant);
  RefreshDeckView();
  return card;
}

std::vector<CardView*> SkatDeckLocation::RemoveAllCards() {
  const auto cards = CardLocation::RemoveAllCards();
  RefreshDeckView();
  return cards;
}

void SkatDeckLocation::RefreshDeckAsset(const interfaces::DeckSprites& sprites) {
  CardLocation::RefreshDeckAsset(sprites);
  for (engine::Image* image : CardImage) image->SetSprite(sprites.BackCard);
  for (engine::Image* image : CardShadowImage) image->SetSprite(sprites.Shadow);
}

void SkatTrickCollectionLocation::CardAtFinalPosition(CardView& card) {
  card.IsVisible = false;
  card.RefreshView(ShadowType);
}

void SkatTrickLocation::OnCreated() {
  messageBus->Subscribe<Messages::RoundStarted>(*this, [this](const auto& message) {
    localPlayerIndex = message.SkatLocalModel->LocalPlayerIndex;
    numberOfPlayers = message.SkatLocalModel->NumberOfPlayers;
    ChooseLayout();
  });
}

void SkatTrickLocation::ChooseLayout() {
  layoutInUse = static_cast<std::size_t>(random.Next(static_cast<int>(Layout.size())));
}

engine::Node& SkatTrickLocation::GetCardContainer(const CardView& card) {
  // A card that comes from no hand lies in front of the local player.
  const int seat = card.Owner < 0 ? 0 : (card.Owner - localPlayerIndex + numberOfPlayers) % numberOfPlayers;
  engine::Node& position = Layout[layoutInUse].Position[static_cast<std::size_t>(seat)];
  // The newest card lies on top.
  position.SetAsLastSibling();
  return position;
}

void SkatTrickLocation::AddCard(CardView& card, bool instant, bool playSound) {
  // The last trick still lies there.
  if (cardViews.size() >= NumCardsInTrick) RemoveTrick(instant);
  const bool isOwn = card.Owner == localPlayerIndex;
  CardLocation::AddCard(card, instant, false);
  if (!instant && playSound && !isOwn) audioService->PlaySfx(audioCatalog->CardSelected);
}

void SkatTrickLocation::PositionCard(CardView& card, float duration) {
  card.MoveTo({}, duration, [this, isThrown = duration > 0] {
    if (isThrown) audioService->PlaySfx(skatAudioCatalog->CardToTrick);
  });
}

std::vector<CardView*> SkatTrickLocation::RemoveAllCards() {
  std::exchange(removal, {}).Stop();
  return CardLocation::RemoveAllCards();
}

void SkatTrickLocation::SetClearTargetLocation(SimSkatCardLocation target, bool hasLocalPlayerWon, bool instant) {
  clearTargetLocation = target;
  localPlayerWonTrick = hasLocalPlayerWon;
  if (instant || !removal.IsDone()) {
    RemoveTrick(true);
  } else {
    removal = RemoveTrickLater();
  }
}

base::Routine SkatTrickLocation::RemoveTrickLater() {
  constexpr float GatherTime = 0.14f;
  co_await base::RealSeconds(MaxTrickShowTime);
  // First gathers the cards, as the winner of a trick does.
  for (CardView* card : cardViews) {
    card->MoveTo({card->GetNode().GetParent()->ToLocal(GetNode().GetPosition())}, GatherTime);
  }
  co_await base::RealSeconds(GatherTime);
  RemoveTrick(false);
}

void SkatTrickLocation::RemoveTrick(bool instant) {
  if (!instant && localPlayerWonTrick) audioService->PlaySfx(skatAudioCatalog->TrickWon);
  messageBus->Publish(
      Messages::VisualizationMoveAllCards{{}, SimSkatCardLocation::Trick, clearTargetLocation, instant, true});
  clearTargetLocation = SimSkatCardLocation::Unknown;
  ChooseLayout();
}

}  // namespace skat
