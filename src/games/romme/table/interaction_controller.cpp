#include "games/romme/table/interaction_controller.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "engine/hits.h"
#include "rules/romme/melds.h"

namespace romme {

using engine::PointerEvent;

void InteractionController::OnBeforeOpen() {
  messageBus->Subscribe<match::CoreGameMessages::GameSetupReceived>(WhileOpen(),
                                                                    [this](const auto&) { FindLocalHand(); });
  messageBus->Subscribe<Messages::AbortCardInteraction>(WhileOpen(), [this](const auto&) { AbortInteraction(); });
  messageBus->Subscribe<Messages::AllowedMoveCardActionsChanged>(WhileOpen(),
                                                                 [this](const auto&) { OnAllowedMovesChanged(); });
  messageBus->Subscribe<Messages::ClientStateChanged>(WhileOpen(), [this](const auto& message) {
    if (localPlayerHandPileView) localPlayerHandPileView->UpdateLayout(1);
    if (message.RommeClientState == ClientState::Meld) wasLocalHandSortingSaved = false;
  });
  messageBus->Subscribe<Messages::BoardRevoked>(WhileOpen(), [this](const auto& message) {
    if (message.IsLocalPlayer) OnBoardRevoked();
  });
  messageBus->Subscribe<Messages::BoardInteractableStateChanged>(WhileOpen(), [this](const auto&) {
    if (localPlayerHandPileView) localPlayerHandPileView->UpdateCreateMeldButtons();
  });
  messageBus->Subscribe<Messages::ForceDeactivateHandMeldButtons>(WhileOpen(), [this](const auto&) {
    if (localPlayerHandPileView) localPlayerHandPileView->DeactivateCreateMeldButtons();
  });
}

void InteractionController::OnClosed() {
  AbortInteraction();
  if (localPlayerHandPileView) {
    localPlayerHandPileView->CardSelectionUpdated.Unsubscribe(*this);
    localPlayerHandPileView->CreateMeldTriggered.Unsubscribe(*this);
  }
  localPlayerHandPileView = nullptr;
}

void InteractionController::FindLocalHand() {
  RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  if (hand == localPlayerHandPileView || !hand) return;
  localPlayerHandPileView = hand;
  hand->CardSelectionUpdated.Subscribe(*this, [this] { PublishSelection(); });
  hand->CreateMeldTriggered.Subscribe(*this, [this](const RommeCards& cards) {
    SaveLocalHandSorting();
    PublishMeldMessage(cards);
  });
}

void InteractionController::AbortInteraction() {
  if (!localPlayerHandPileView) return;
  localPlayerHandPileView->UpdateCreateMeldButtons();
  localPlayerHandPileView->DeselectCardViews();
  FinishDragging(nullptr, true);
}

void InteractionController::OnAllowedMovesChanged() {
  if (!localPlayerHandPileView) return;
  if (cardViewDragging) UpdateInteractableTargetsForCard(*cardViewDragging);
  PublishSelection();
}

void InteractionController::OnBoardRevoked() {
  if (localPlayerHandPileView && wasLocalHandSortingSaved) localPlayerHandPileView->ApplySortedCardsSnapshot();
  wasLocalHandSortingSaved = false;
}

// --- What the player wants

// Between two melds, a card may fit at both. There the nearer one counts, not the one in front.
RommePileView* InteractionController::FindPile(const PointerEvent& event) const {
  const auto distanceTo = [&event](const RommePileView& pile) {
    const engine::Rect rect = pile.GetNode().GetRect();
    return std::abs(pile.GetNode().ToLocal(event.Position).x - rect.Center().x) - rect.width / 2;
  };
  const auto isMeld = [](const RommePileView& pile) { return pile.GetType() == RommePileType::Meld; };
  RommePileView* found = nullptr;
  for (const engine::Stage::Hit& hit : GetStage().Raycast(event.Position)) {
    auto* pile = hit.node->GetInParents<RommePileView>();
    if (!pile) continue;
    if (!found || (isMeld(*found) && isMeld(*pile) && distanceTo(*pile) < distanceTo(*found))) found = pile;
  }
  return found;
}

void InteractionController::UpdateInteractableTargetsForCard(const RommeCardView& card) {
  pilesManager->ResetInteractableTargetPiles();
  const auto& moves = rommeClientModel->AllowedMoveCardActions();
  if (!moves) return;
  for (const MoveCardAction& move : *moves) {
    if (!move.Card || !move.Target || move.Card->Id != card.GetId()) continue;
    if (RommePileView* pile = pilesManager->GetPileView(*move.Target)) {
      pile->IsInteractableTarget = true;
    } else {
      base::LogError(
          "AllowedMoveCardTarget does not exist. Card: {}, Target: {}, CardPosition: {} (replace Joker? {}).",
          ToString(*move.Card), ToString(*move.Target), move.PositionIndex, move.ReplacedJokerCardId);
    }
  }
}

void InteractionController::PublishSelection() {
  messageBus->Publish(Messages::CardSelectionUpdated{.SelectedCards = localPlayerHandPileView->GetSelectedCards(),
                                                     .CardDragging = cardViewDragging.Get(),
                                                     .IsValidMeld = IsSelectionReadyToMeld()});
}

bool InteractionController::IsReadyToMeld(const RommeCards& cards) const {
  return cards.size() >= RommeSharedCoreGameUtils::MinMeldCardAmount &&
         static_cast<int>(cards.size()) < localPlayerHandPileView->AmountCards() &&
         RommeSharedCoreGameUtils::IsMeldStateValidAndComplete(cards);
}

void InteractionController::PublishMeldMessage(const RommeCards& cards) {
  if (rommeClientModel->GetClientState() != ClientState::Meld || !IsReadyToMeld(cards)) return;
  SaveLocalHandSorting();
  messageBus->Publish(Messages::CreateMeld{.MeldIndex = pilesManager->GetNextEmptyMeldIndex(), .Cards = cards});
}

void InteractionController::SaveLocalHandSorting() {
  if (!std::exchange(wasLocalHandSortingSaved, true)) localPlayerHandPileView->SaveSortedCardsSnapshot();
}

void InteractionController::WarnIfWholeHandIsMeld() {
  const RommeCards cards = localPlayerHandPileView->GetSelectedCardValues();
  const bool isWholeHand = static_cast<int>(cards.size()) == localPlayerHandPileView->AmountCards();
  if (isWholeHand && RommeSharedCoreGameUtils::IsMeldStateValidAndComplete(cards)) WarnOnce();
}

void InteractionController::WarnOnce() {
  if (!std::exchange(warningAlreadyShown, true)) messageBus->Publish(Messages::ShowWrongInteractionWarning{});
}

// --- Taking a card

RommeCardView* InteractionController::FindCardToTake(const PointerEvent& event) const {
  const RommePileView* pile = lastPileTargetedByPointerDown.Get();
  if (!pile) return nullptr;
  if (pile == localPlayerHandPileView.Get()) {
    auto* card = engine::GetFirstComponentRaycast<RommeCardView>(GetStage(), event.Position);
    return card && pile->HasCardView(*card) ? card : nullptr;
  }
  return pile->IsInteractableSource ? rommeClientModel->GetLegalInteractableCardFromPile(*pile) : nullptr;
}

void InteractionController::OnPointerDown(const PointerEvent& event) {
  FinishDragging(nullptr, true);
  isPointerDragging = warningAlreadyShown = preventUnintendedDiscard = preventExtendedDiscardArea = false;
  wasMeldAreaTargetedByPointerDown = engine::IsPointerOver(event.Position, *MeldArea);
  lastPileTargetedByPointerDown = localPlayerHandPileView ? FindPile(event) : nullptr;
  cardViewDragging = FindCardToTake(event);
  if (!cardViewDragging) return;

  UpdateInteractableTargetsForCard(*cardViewDragging);
  cardViewDragging->SetDragging(true);
  if (lastPileTargetedByPointerDown.Get() != localPlayerHandPileView.Get()) {
    pointerOffsetDragging = {};
    if (!DrawFrom(*lastPileTargetedByPointerDown)) return;
    PutIntoDragPile(*cardViewDragging);
    cardViewDragging->JumpTo(event.Position);
    return;
  }
  pointerOffsetDragging = event.Position - cardViewDragging->GetNode().GetPosition();
  lastIndexInHandPileView = localPlayerHandPileView->GetCardViewIndexPosition(*cardViewDragging);
  localPlayerHandPileView->HandlePointerDown(*cardViewDragging);
}

bool InteractionController::DrawFrom(RommePileView& pile) {
  preventExtendedDiscardArea = true;
  preventUnintendedDiscard = pile.GetType() == RommePileType::Discard;
  messageBus->Publish(
      Messages::UserInteractionDrawCardTriggered{.SourcePileView = &pile, .DrawnCardIsAlreadyBeingDragged = true});
  return cardViewDragging != nullptr;
}

void InteractionController::PutIntoDragPile(RommeCardView& card) {
  rommeClientModel->PileSnapshotHashCodeBeforeDrag = pilesManager->GetCustomHashCode();
  pilesManager->MoveCardToPile(&card, pilesManager->GetPileView(RommePileType::Drag));
  localPlayerHandPileView->SetDragInteraction(true);
}

// --- Carrying it

void InteractionController::OnDrag(const PointerEvent& event) {
  if (!cardViewDragging) return;
  cardViewDragging->GetNode().SetPosition(event.Position - pointerOffsetDragging);
  const bool isInHand = localPlayerHandPileView->HasCardView(*cardViewDragging);
  // The card first goes back into the row of the hand. Under the pointer, it would make every place look like the hand.
  if (isInHand) DragInHand();
  const bool isOverHand = FindPile(event) == localPlayerHandPileView.Get();
  if (isOverHand && !isInHand) EnterHand();
  if (!isOverHand && isInHand) LeaveHand(event);
}

void InteractionController::DragInHand() {
  localPlayerHandPileView->HandleDrag(*cardViewDragging);
  lastIndexInHandPileView = localPlayerHandPileView->GetCardViewIndexPosition(*cardViewDragging);
}

void InteractionController::EnterHand() {
  rommeClientModel->PileSnapshotHashCodeBeforeDrag.reset();
  pilesManager->MoveCardToPile(cardViewDragging.Get(), localPlayerHandPileView.Get());
  localPlayerHandPileView->HandlePointerDown(*cardViewDragging);
  // The card gets its place in the hand even if he lets go at once.
  DragInHand();
}

void InteractionController::LeaveHand(const PointerEvent& event) {
  if (rommeClientModel->GetClientState() != ClientState::Meld) return WarnOnce();
  if (IsSelectionReadyToMeld()) {
    const RommeCards cards = localPlayerHandPileView->GetSelectedCardValues();
    FinishDragging(nullptr, false);
    PublishMeldMessage(cards);
    localPlayerHandPileView->UpdateLayout(1);
    return;
  }
  WarnIfWholeHandIsMeld();
  PutIntoDragPile(*cardViewDragging);
  pointerOffsetDragging = {};
  cardViewDragging->JumpTo(event.Position);
}

// --- Letting it go

void InteractionController::OnPointerUp(const PointerEvent& event) {
  if (!isPointerDragging) Release(event);
}

void InteractionController::OnDragEnd(const PointerEvent& event) {
  isPointerDragging = false;
  const bool isCarried = cardViewDragging && !event.IsCancelled;
  Release(event);
  if (isCarried) messageBus->Publish(Messages::CardLetGo{.Position = event.Position});
}

void InteractionController::Release(const PointerEvent& event) {
  if (!localPlayerHandPileView) return;
  if (event.IsCancelled) return FinishDragging(nullptr, true);
  RommePileView* pile = FindPile(event);
  RommeCardView* selected = localPlayerHandPileView->GetSingleSelectedCard();
  const bool canMeld = rommeClientModel->GetClientState() == ClientState::Meld;
  if (canMeld && selected && pile && pile == lastPileTargetedByPointerDown && pile != localPlayerHandPileView.Get()) {
    UpdateInteractableTargetsForCard(*selected);
    HandlePileInteraction(*selected, pile, &event);
  }
  if (canMeld && !cardViewDragging && wasMeldAreaTargetedByPointerDown &&
      engine::IsPointerOver(event.Position, *MeldArea)) {
    WarnIfWholeHandIsMeld();
    PublishMeldMessage(localPlayerHandPileView->GetSelectedCardValues());
  }
  FinishDragging(&event, true);
  lastPileTargetedByPointerDown = nullptr;
  wasMeldAreaTargetedByPointerDown = false;
}

void InteractionController::FinishDragging(const PointerEvent* event, bool handle) {
  if (!cardViewDragging) return;
  RommeCardView& card = *cardViewDragging;
  card.SetDragging(false);
  // The next layout moves it to its place.
  card.TargetTransformValues.Reset();
  if (handle) HandlePileInteraction(card, event ? FindPile(*event) : nullptr, event);
  ReturnToHand(card);
  // Not earlier: the calls above make the melds show again where this card would fit.
  if (!localPlayerHandPileView->GetSingleSelectedCard()) pilesManager->ResetMeldViewsInteractionPreview();
  localPlayerHandPileView->SetDragInteraction(false);
  pilesManager->ResetInteractableTargetPiles();
  lastIndexInHandPileView = -1;
  cardViewDragging = nullptr;
}

// Does nothing if the card has found another place meanwhile.
void InteractionController::ReturnToHand(RommeCardView& card) {
  RommePileView* pile = pilesManager->GetPileForCard(card.GetId());
  if (!pile || pile->GetType() != RommePileType::Drag) return;
  rommeClientModel->PileSnapshotHashCodeBeforeDrag.reset();
  pilesManager->MoveCardToPile(&card, localPlayerHandPileView.Get(), {.Position = lastIndexInHandPileView});
}

void InteractionController::HandlePileInteraction(RommeCardView& card, RommePileView* pile, const PointerEvent* event) {
  const bool isInHand = localPlayerHandPileView->HasCardView(card);
  if (&card == cardViewDragging && isInHand) return localPlayerHandPileView->HandlePointerUp(card);
  if (pile && preventUnintendedDiscard && pile->GetType() == RommePileType::Discard) pile = nullptr;
  if (!pile || !pile->IsInteractableTarget) {
    if (!IsOnExtendedDiscardArea(event)) {
      const bool isLastCard = localPlayerHandPileView->AmountCards() == (isInHand ? 1 : 0);
      if (isLastCard && pile && pile->GetType() == RommePileType::Meld) WarnOnce();
      return;
    }
    pile = pilesManager->GetPileView(RommePileType::Discard);
  }
  if (pile->GetType() == RommePileType::Meld) {
    ExtendMeld(card, static_cast<RommeMeldPileView&>(*pile), event);
  } else if (pile->GetType() == RommePileType::Discard) {
    messageBus->Publish(Messages::UserInteractionDiscardTriggered{.CardView = &card, .Target = pile});
  }
}

bool InteractionController::IsOnExtendedDiscardArea(const PointerEvent* event) const {
  const RommePileView* discardPile = pilesManager->GetPileView(RommePileType::Discard);
  return event && !preventExtendedDiscardArea && rommeClientModel->GetClientState() == ClientState::Meld &&
         discardPile && discardPile->IsInteractableTarget &&
         engine::IsPointerOver(event->Position, *ExtendedDiscardArea);
}

void InteractionController::ExtendMeld(const RommeCardView& card, const RommeMeldPileView& meld,
                                       const PointerEvent* event) {
  const auto moves = rommeClientModel->GetAllowedMoveCardActions(card.GetId(), meld.GetPile());
  if (moves.empty()) return;
  const AddCardInteractionMode mode = meld.GetAddCardInteractionMode(event);
  const auto wanted = std::find_if(moves.begin(), moves.end(), [&](const MoveCardAction& move) {
    return (mode == AddCardInteractionMode::Append && move.PositionIndex == meld.AmountCards()) ||
           (mode == AddCardInteractionMode::Prepend && move.PositionIndex == 0);
  });
  SaveLocalHandSorting();
  messageBus->Publish(Messages::ExtendMeld{.ExtendMeldAction = wanted == moves.end() ? moves.front() : *wanted});
}

}  // namespace romme
