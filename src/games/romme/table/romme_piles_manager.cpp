#include "games/romme/table/romme_piles_manager.h"

#include <algorithm>

#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "games/romme/table/romme_meld_pile_view.h"
#include "games/romme/table/romme_view_utils.h"

namespace romme {

RommeLocalPlayerHandPileView* RommePilesManager::GetLocalHand() const {
  return dynamic_cast<RommeLocalPlayerHandPileView*>(GetPileView(RommePileType::PlayerHand));
}

void RommePilesManager::ResetInteractableSourcePiles() {
  for (match::PileView* pile : GetPileViews()) pile->IsInteractableSource = false;
}

void RommePilesManager::ResetInteractableTargetPiles() {
  for (match::PileView* pile : GetPileViews()) pile->IsInteractableTarget = false;
}

int RommePilesManager::GetNextEmptyMeldIndex() const {
  return static_cast<int>(GetPileViewsByType(static_cast<int>(RommePileType::Meld)).size());
}

void RommePilesManager::ResetMeldViewsInteractionPreview() {
  for (match::PileView* pile : GetPileViews()) {
    if (auto* meld = dynamic_cast<RommeMeldPileView*>(pile)) meld->ResetPossibleAddCardActions();
  }
}

RommeCardView* RommePilesManager::GetDraggingCard() const {
  const RommePileView* drag = GetPileView(RommePileType::Drag);
  return drag && drag->AmountCards() > 0 ? &RommeCardView::Of(*drag->GetCardViews().front()) : nullptr;
}

bool RommePilesManager::IsLastCardOnLocalPlayerHand(const RommeCardView& card) const {
  const RommePileView* hand = GetPileView(RommePileType::PlayerHand);
  if (!hand) return false;
  if (const RommeCardView* dragged = GetDraggingCard()) return hand->AmountCards() == 0 && dragged == &card;
  return hand->AmountCards() == 1 && hand->GetTopCard() == &card;
}

std::vector<PileSnapshot> RommePilesManager::GetPileSnapshots() const {
  std::vector<PileSnapshot> snapshots;
  for (match::PileView* pile : GetPileViews()) {
    const RommePileView& view = *RommePileView::Of(pile);
    snapshots.push_back({view.GetPile(), view.GetCards()});
  }
  std::stable_sort(snapshots.begin(), snapshots.end(), [](const PileSnapshot& left, const PileSnapshot& right) {
    return std::pair{left.Pile.Type, left.Pile.Index} < std::pair{right.Pile.Type, right.Pile.Index};
  });
  return snapshots;
}

std::string RommePilesManager::GetCustomHashCode() const {
  std::vector<PileSnapshot> snapshots = GetPileSnapshots();
  // The service knows only the types up to `Meld`.
  std::erase_if(snapshots, [](const PileSnapshot& snapshot) { return snapshot.Pile.Type > RommePileType::Meld; });
  for (PileSnapshot& snapshot : snapshots) {
    if (snapshot.Pile.Type != RommePileType::PlayerHand) continue;
    snapshot.Pile.Index = rommeClientModel->ConvertFromLocalPlayerBasedIndex(snapshot.Pile.Index);
  }
  return rules::GetCustomHashCode(snapshots);
}

void RommePilesManager::MoveCard(match::PileCardView& cardView, match::PileView* source, match::PileView& target,
                                 const match::CardMove& move) {
  const ClientState state = rommeClientModel->GetClientState();
  const bool isUsualTime = state == ClientState::Deal || state == ClientState::RoundResult;
  match::CardMove timed = move;
  timed.TimeMultiplier = isUsualTime ? 1
                                     : RommeViewUtils::GetAnimationTimeMultiplierByPile(RommePileView::Of(source),
                                                                                        RommePileView::Of(&target));
  PilesManager::MoveCard(cardView, source, target, timed);
}

}  // namespace romme
