#include "match/cards/local_hand_location.h"

#include <algorithm>
#include <cmath>

#include "base/collections.h"
#include "engine/hits.h"
#include "engine/views/attributes.h"

namespace match {

void LocalHandLocation::Configure(engine::Attributes& attributes) {
  HandLocation::Configure(attributes);
  flattestFlick = attributes.Number("flattest-flick", flattestFlick);
}

void LocalHandLocation::SetIsMyTurn(bool value) {
  isMyTurn = value;
  if (!isMyTurn) ResetDragAndSelect();
}

void LocalHandLocation::ShowLegalCards(const std::function<bool(const CardView& card)>& isLegal, bool darken) {
  for (CardView* card : cardViews) {
    card->IsLegalMove = isLegal(*card);
    card->DarkenOnIllegalMove = darken;
    card->RefreshView(card->IsDragged ? CardView::ShadowType::Dragged : ShadowType);
  }
}

void LocalHandLocation::SelectCard(CardView* card) {
  constexpr double SoundPause = 0.1;
  if (card == selectedCard) return;
  if (selectedCard) selectedCard->IsSelected = false;
  selectedCard = card;
  if (card) card->IsSelected = true;
  UpdateCards(CardSelectAnimationDuration);
  const double now = GetStage().GetClock().UnscaledTime();
  if (!card || now < lastSelectSound + SoundPause) return;
  lastSelectSound = now;
  audioService->PlaySfx(audioCatalog->CardSelected);
}

void LocalHandLocation::ResetDragAndSelect() {
  SelectCard(nullptr);
  strokeCard = nullptr;
  CardView* card = drag.GetCard();
  if (!card) return;
  touchedCard = nullptr;
  drag.Stop();
  card->PutInto(*CardContainer);
  card->RefreshView(ShadowType);
  UpdateCards(CardAnimationDuration);
}

void LocalHandLocation::AddCard(CardView& card, bool instant, bool playSound) {
  ResetDragAndSelect();
  HandLocation::AddCard(card, instant, playSound);
}

CardView* LocalHandLocation::RemoveCard(int id, bool instant) {
  // When the player's time runs out, the card that is played for him may be the one under his finger.
  ResetDragAndSelect();
  CardView* card = HandLocation::RemoveCard(id, instant);
  if (card) touchedCard = nullptr;
  return card;
}

std::vector<CardView*> LocalHandLocation::RemoveAllCards() {
  ResetDragAndSelect();
  touchedCard = nullptr;
  return HandLocation::RemoveAllCards();
}

void LocalHandLocation::OnTouchBegan(const engine::PointerEvent& event) {
  touchBegan = GetStage().GetClock().UnscaledTime();
  trail = event.Position;
  SelectCardAt(event.Position);
  touchedCard = selectedCard;
}

void LocalHandLocation::SelectCardAt(engine::Vec2 finger) {
  const auto card = std::ranges::find(cardViews, engine::GetFirstComponentRaycast<CardView>(GetStage(), finger));
  if (card == cardViews.end()) return;
  // The selected card has risen, so below it the finger hits the cards behind.
  const bool isBehind = selectedCard && card < std::ranges::find(cardViews, selectedCard);
  if (isBehind && selectedCard->GetNode().ToLocal(finger).x > selectedCard->GetNode().GetRect().x) return;
  SelectCard(*card);
}

bool LocalHandLocation::IsRising(engine::Vec2 finger) {
  constexpr float TrailLength = 16;
  const engine::Vec2 way = finger - trail;
  trail = finger - way * std::min(TrailLength / engine::Length(way), 1.0f);
  return 2 * way.y > std::abs(way.x);
}

bool LocalHandLocation::HasTurned(engine::Vec2 finger) const {
  // No finger draws a perfect line: this allows 18 degrees.
  constexpr float Straight = 0.95f;
  const engine::Vec2 before = trail - strokeBegan;
  const engine::Vec2 now = finger - trail;
  return before.x * now.x + before.y * now.y < Straight * engine::Length(before) * engine::Length(now);
}

void LocalHandLocation::BeginStroke() {
  // The selection was reset because the others have played on while the finger was on a card.
  if (!selectedCard) SelectCardAt(trail);
  strokeCard = selectedCard;
  strokeBegan = trail;
}

bool LocalHandLocation::IsPulledOut(const engine::PointerEvent& event) const {
  constexpr float Reach = 300;
  constexpr float Degrees = 57.29578f;
  // Measured over the whole stroke: in a small window, the direction from frame to frame is too coarse.
  const engine::Vec2 way = event.Position - strokeBegan;
  const bool isSteep = std::abs(std::atan2(way.x, way.y)) * Degrees < flattestFlick;
  const bool isThrow = isSteep && engine::Length(way) > engine::Pointer::LongestTremble;
  if (isThrow && IsFlick(GetStage(), event.Delta, deviceInfo->GetScreen().GetDpi())) return true;
  return engine::Length(CardContainer->ToLocal(event.Position)) > GetShape().Offset + Reach;
}

void LocalHandLocation::OnTouchMoved(const engine::PointerEvent& event) {
  if (drag.GetCard()) return drag.Follow(event.Position);
  if (!touchedCard) return;
  if (!strokeCard || HasTurned(event.Position)) BeginStroke();
  if (isMyTurn && strokeCard && strokeCard->IsLegalMove && IsPulledOut(event)) {
    SelectCard(strokeCard);
    return drag.Start(*strokeCard, event.Position);
  }
  if (!IsRising(event.Position)) SelectCardAt(event.Position);
}

// A throw is meant for the cloth even if it ends beside it, close to the outermost cards, or above it.
const DropZone* LocalHandLocation::FindDropZone(engine::Vec2 finger) const {
  // The hand is an arc: a short throw of an outer card ends above the hand, but still below the cloth.
  const engine::Vec2 middle = CardContainer->ToWorld({0, engine::Length(CardContainer->ToLocal(finger))});
  for (const engine::Vec2 place : {finger, middle, {middle.x, std::min(middle.y, 0.0f)}})
    if (const auto* zone = engine::GetFirstComponentRaycast<DropZone>(GetStage(), place)) return zone;
  return nullptr;
}

bool LocalHandLocation::IsSecondClick(engine::Vec2 finger) const {
  // Less than the visible part of each card in a full hand.
  constexpr float Reach = 50;
  return touchBegan < lastClick + GetDoubleClickTime() && engine::Length(finger - lastClickPlace) < Reach;
}

const CardView* LocalHandLocation::FindTappedCard(const engine::PointerEvent& event) const {
  // It takes the player this long to see which card has risen last, and the touch may have begun a frame later than
  // noted.
  constexpr double TimeToSee = 0.3;
  const base::Clock& clock = GetStage().GetClock();
  const bool hasSeen = clock.UnscaledTime() >= touchBegan + TimeToSee + clock.UnscaledDeltaTime();
  if (hasSeen || !selectedCard || selectedCard == touchedCard) return selectedCard;
  const bool isWipe = engine::Length(event.Position - event.PressPosition) > engine::Pointer::LongestTremble;
  return isWipe ? nullptr : touchedCard;
}

bool LocalHandLocation::IsLetGoBeside(const engine::PointerEvent& event) const {
  // A card that is only tapped may have risen from under the finger.
  if (engine::Length(event.Position - event.PressPosition) < engine::Pointer::DragThreshold) return false;
  const auto* card = engine::GetFirstComponentRaycast<CardView>(GetStage(), event.Position);
  return !base::Contains(cardViews, card) && !FindDropZone(event.Position);
}

void LocalHandLocation::OnTouchEnded(const engine::PointerEvent& event) {
  const CardView* card = nullptr;
  int target = -1;
  if (isMyTurn && !event.IsCancelled) {
    const double now = GetStage().GetClock().UnscaledTime();
    if (drag.GetCard()) {
      if (const DropZone* zone = FindDropZone(event.Position)) {
        card = drag.GetCard();
        target = zone->GetLocation();
      }
    } else if (now - touchBegan < MaxTapTime && !IsSecondClick(event.Position) && !IsLetGoBeside(event)) {
      card = FindTappedCard(event);
      target = GetTapLocation();
      if (card && card->IsLegalMove) {
        lastClick = touchBegan;
        lastClickPlace = event.Position;
      }
    }
  }
  ResetDragAndSelect();
  if (!card) return;
  if (card->IsLegalMove) {
    PlayCard(card->Id, target);
  } else {
    RefuseCard(card->Id);
  }
}

void LocalHandLocation::HintAtTurn() {
  CancelHint();
  hint = ShowHint();
}

base::Routine LocalHandLocation::ShowHint() {
  co_await base::RealSeconds(0.4);
  HighlightHandAnimation->Play("HighlightHand");
  callPlayer();
}

}  // namespace match
