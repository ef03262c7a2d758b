#include "games/skat/table/skat_slots.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "engine/hits.h"
#include "match/cards/local_hand_location.h"
#include "rules/skat/helper.h"

namespace skat {

using match::CardView;
using Messages = SkatCoreGameMessages;

engine::Node& SkatPositionSlotsLocation::GetCardContainer(const CardView&) {
  const auto free = std::find_if(Slot.begin(), Slot.end(),
                                 [](const engine::Node* slot) { return !slot->GetInChildren<CardView>(true); });
  if (free != Slot.end()) return **free;
  // Better on top of another card than nowhere.
  base::LogWarning("No free spot at location {}", GetNode().GetName());
  return Slot[Slot.size() - 1];
}

CardView* SkatPositionSlotsLocation::RemoveCard(int id, bool instant) {
  CardView* card = CardLocation::RemoveCard(id, instant);
  if (!card) base::LogWarning("No fitting card at location {}", GetNode().GetName());
  return card;
}

void SkatPushSkatLocation::OnCreated() {
  messageBus->Subscribe<Messages::RoundStarted>(*this, [this](const auto&) { gameType = GameType::Unknown; });
  messageBus->Subscribe<Messages::CurrentPlayerChanged>(*this, [this](const auto& message) {
    const SkatLocalModel& model = *message.SkatLocalModel;
    localPlayerHandLocation = SimSkatHelper::PlayerIndexToLocation(model.LocalPlayerIndex, model.CurrentRoundIndex);
    isMyTurn = model.IsLocalPlayersTurn();
    RefreshLegalActions(model);
  });
  messageBus->Subscribe<Messages::HandGameAnnounced>(
      *this, [this](const auto& message) { RefreshLegalActions(*message.SkatLocalModel); });
  messageBus->Subscribe<Messages::VisualizationSortLocalPlayerCards>(*this, [this](const auto& message) {
    if (message.AnnounceGameType == GameType::Unknown) return;
    gameType = message.AnnounceGameType;
    for (CardView* card : cardViews) {
      card->IsLegalMove = true;
      card->IsGlowing = SimSkatHelper::IsTrump(card->Id, gameType);
      card->RefreshView(ShadowType);
    }
  });
  messageBus->Subscribe<Messages::ShowPushSkatPreviewOutlines>(*this, [this](const auto& message) {
    PreviewOutlines->SetActive(message.Value);
    PushSkatDropZone->SetActive(message.Value);
  });
}

void SkatPushSkatLocation::SetCardDefaultValues(CardView& card) {
  SkatPositionSlotsLocation::SetCardDefaultValues(card);
  card.IsLegalMove = true;
  card.IsGlowing = SimSkatHelper::IsTrump(card.Id, gameType);
}

void SkatPushSkatLocation::RefreshLegalActions(const SkatLocalModel& model) {
  const bool playsCards = model.Phase == SimSkatPhase::AnnouncingDiscardSkat || model.Phase == SimSkatPhase::Play;
  const GameType game = model.AnnouncedGameType == GameType::Unknown ? gameType : model.AnnouncedGameType;
  for (CardView* card : cardViews) {
    card->IsLegalMove = playsCards && model.LegalActionsClientPrediction.contains(std::to_string(card->Id));
    card->DarkenOnIllegalMove = playsCards && isMyTurn;
    card->IsGlowing = SimSkatHelper::IsTrump(card->Id, game);
    card->RefreshView(ShadowType);
  }
}

CardView* SkatPushSkatLocation::FindTouched(const engine::PointerEvent& event) const {
  auto* card = engine::GetFirstComponentRaycast<CardView>(GetStage(), event.Position);
  return base::Contains(cardViews, card) ? card : nullptr;
}

void SkatPushSkatLocation::OnTouchBegan(const engine::PointerEvent& event) {
  touchBegan = GetStage().GetClock().UnscaledTime();
  touchedCard = FindTouched(event);
}

void SkatPushSkatLocation::OnTouchMoved(const engine::PointerEvent& event) {
  if (drag.GetCard()) return drag.Follow(event.Position);
  // A shorter movement is only the trembling of a tap.
  constexpr float Reach = 40;
  const auto card = std::ranges::find(cardViews, touchedCard);
  const bool isPulled = engine::Length(event.Position - event.PressPosition) > Reach;
  // Also one that must not lie there: in Ramsch, a jack has to leave the skat.
  if (isMyTurn && card != cardViews.end() && isPulled) drag.Start(**card, event.Position);
}

void SkatPushSkatLocation::OnTouchEnded(const engine::PointerEvent& event) {
  const CardView* card = drag.GetCard();
  if (card) {
    const auto* zone = engine::GetFirstComponentRaycast<match::DropZone>(GetStage(), event.Position);
    StopDragCard();
    // It was put back.
    if (zone && zone->GetLocation() == Location) return;
  } else if (GetStage().GetClock().UnscaledTime() - touchBegan < match::MaxTapTime) {
    card = FindTouched(event);
    // The finger may have brought a card from the hand.
    if (card != touchedCard) return;
  }
  if (!card || event.IsCancelled) return;
  messageBus->Publish(Messages::PlayerMovedCardToLocation{{}, card->Id, localPlayerHandLocation});
}

void SkatPushSkatLocation::StopDragCard() {
  CardView* card = drag.GetCard();
  if (!card) return;
  drag.Stop();
  card->PutInto(GetCardContainer(*card));
  card->RefreshView(ShadowType);
  PositionCard(*card, CardAnimationDuration);
}

CardView* SkatPushSkatLocation::RemoveCard(int id, bool instant) {
  StopDragCard();
  return SkatPositionSlotsLocation::RemoveCard(id, instant);
}

std::vector<CardView*> SkatPushSkatLocation::RemoveAllCards() {
  StopDragCard();
  return SkatPositionSlotsLocation::RemoveAllCards();
}

}  // namespace skat
