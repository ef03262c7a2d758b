#include "match/cards/card_location_container.h"

#include <algorithm>

#include "base/log.h"

namespace match {

const std::vector<CardLocation*>& CardLocationContainer::GetLocations() {
  if (!locations.empty()) return locations;
  locations = GetNode().GetAllInChildren<CardLocation>(true);
  for (CardLocation* location : locations) {
    if (const auto number = NumberOf(location->GetNode().GetName())) location->Location = *number;
  }
  return locations;
}

CardLocation& CardLocationContainer::GetCardLocation(int location) {
  const auto find = [this](int wanted) {
    const auto& all = GetLocations();
    return std::find_if(all.begin(), all.end(), [wanted](const CardLocation* one) { return one->Location == wanted; });
  };
  const auto found = find(location);
  if (location != Fallback && found != locations.end()) return **found;
  base::LogWarning("Invalid {}. using fallback location", NameOf(location));
  return **find(Fallback);
}

void CardLocationContainer::MoveCard(int source, int target, int id, bool instant, bool playSound) {
  CardView* card = GetCardLocation(source).RemoveCard(id, instant);
  if (card) AddToTargetLocation(id, *card, GetCardLocation(target), instant, playSound);
}

void CardLocationContainer::MoveAllCards(int source, int target, bool instant, bool playSound) {
  CardLocation& receiver = GetCardLocation(target);
  for (CardView* card : GetCardLocation(source).RemoveAllCards()) {
    AddToTargetLocation(card->Id, *card, receiver, instant, std::exchange(playSound, false));
  }
}

void CardLocationContainer::AddToTargetLocation(int id, CardView& card, CardLocation& target, bool instant,
                                                bool playSound) {
  card.Id = id;
  card.ForceUpsideDown = target.ForceUpsideDown;
  target.AddCard(card, instant, playSound);
}

CardView& CardLocationContainer::SpawnCard() {
  auto& card = *viewLoader->Build("match/Card", GetNode()).Get<CardView>();
  card.RefreshDeckAsset(cardSpritesService->GetDeckSprites());
  return card;
}

void CardLocationContainer::RemoveAllCards() {
  for (CardLocation* location : GetLocations()) {
    for (CardView* card : location->RemoveAllCards()) card->GetNode().Destroy();
  }
}

void CardLocationContainer::RefreshDeckAsset() {
  for (CardLocation* location : GetLocations()) location->RefreshDeckAsset(cardSpritesService->GetDeckSprites());
}

void CardLocationContainer::TellTouched(void (TouchTarget::*hook)(const engine::PointerEvent&),
                                        const engine::PointerEvent& event) {
  for (CardLocation* location : GetLocations()) {
    if (auto* touched = dynamic_cast<TouchTarget*>(location)) (touched->*hook)(event);
  }
}

void CardLocationContainer::OnPointerDown(const engine::PointerEvent& event) {
  isDragging = false;
  TellTouched(&TouchTarget::OnTouchBegan, event);
}

void CardLocationContainer::OnPointerUp(const engine::PointerEvent& event) {
  if (!isDragging) TellTouched(&TouchTarget::OnTouchEnded, event);
}

bool CardLocationContainer::OnDragBegin(const engine::PointerEvent&) {
  return isDragging = true;
}

void CardLocationContainer::OnDrag(const engine::PointerEvent& event) {
  TellTouched(&TouchTarget::OnTouchMoved, event);
}

void CardLocationContainer::OnDragEnd(const engine::PointerEvent& event) {
  isDragging = false;
  TellTouched(&TouchTarget::OnTouchEnded, event);
}

}  // namespace match
