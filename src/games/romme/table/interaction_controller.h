#pragma once

#include "engine/pointer.h"
#include "foundation/ui_presenter.h"
#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "games/romme/table/romme_meld_pile_view.h"
#include "games/romme/table/romme_piles_manager.h"

namespace romme {

// The finger on the table: takes cards, carries them, and tells what the player wants to do with them. Others check
// whether he may; a card that finds no place returns to the hand. Belongs on the node around all piles.
class InteractionController final : public foundation::UiChildPresenter,
                                    public engine::PointerTarget,
                                    public engine::DragTarget {
 public:
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  bool OnDragBegin(const engine::PointerEvent&) override { return isPointerDragging = true; }
  void OnDrag(const engine::PointerEvent& event) override;
  void OnDragEnd(const engine::PointerEvent& event) override;

 private:
  using Messages = RommeCoreGameBusMessages;

  void OnBeforeOpen() override;
  void OnClosed() override;
  void FindLocalHand();
  void AbortInteraction();
  void OnAllowedMovesChanged();
  void OnBoardRevoked();

  // --- Taking a card
  RommeCardView* FindCardToTake(const engine::PointerEvent& event) const;
  // False if the drag was aborted at once.
  bool DrawFrom(RommePileView& pile);
  void PutIntoDragPile(RommeCardView& card);

  // --- Carrying it
  void DragInHand();
  void LeaveHand(const engine::PointerEvent& event);
  void EnterHand();

  // --- Letting it go
  void Release(const engine::PointerEvent& event);
  void FinishDragging(const engine::PointerEvent* event, bool handle);
  void HandlePileInteraction(RommeCardView& card, RommePileView* pile, const engine::PointerEvent* event);
  void ReturnToHand(RommeCardView& card);
  bool IsOnExtendedDiscardArea(const engine::PointerEvent* event) const;
  void ExtendMeld(const RommeCardView& card, const RommeMeldPileView& meld, const engine::PointerEvent* event);

  RommePileView* FindPile(const engine::PointerEvent& event) const;
  void UpdateInteractableTargetsForCard(const RommeCardView& card);
  void PublishSelection();
  // The chosen cards are a meld, and one card stays to be discarded.
  bool IsSelectionReadyToMeld() const { return IsReadyToMeld(localPlayerHandPileView->GetSelectedCardValues()); }
  bool IsReadyToMeld(const RommeCards& cards) const;
  void PublishMeldMessage(const RommeCards& cards);
  void SaveLocalHandSorting();
  // One card has to stay for the discard.
  void WarnIfWholeHandIsMeld();
  void WarnOnce();

  engine::Child<engine::Node> ExtendedDiscardArea, MeldArea;
  BOOST_DESCRIBE_CLASS(InteractionController, (foundation::UiChildPresenter), (), (), (ExtendedDiscardArea, MeldArea))

  engine::Handle<RommeLocalPlayerHandPileView> localPlayerHandPileView;
  engine::Handle<RommeCardView> cardViewDragging;
  // From the card to the finger.
  engine::Vec2 pointerOffsetDragging;
  int lastIndexInHandPileView = -1;
  // The order of the hand before the first meld of the turn is saved.
  bool wasLocalHandSortingSaved = false;

  // For the current press.
  engine::Handle<RommePileView> lastPileTargetedByPointerDown;
  bool wasMeldAreaTargetedByPointerDown = false;
  bool warningAlreadyShown = false;
  bool preventUnintendedDiscard = false;
  bool preventExtendedDiscardArea = false;
  // The engine ends a press when a drag begins; for cards, both are one movement.
  bool isPointerDragging = false;

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<RommeClientModel> rommeClientModel;
};

}  // namespace romme
