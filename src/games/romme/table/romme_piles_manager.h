#pragma once

#include "games/romme/model/romme_client_model.h"
#include "games/romme/table/romme_pile_view.h"
#include "match/piles/piles_manager.h"

namespace romme {

class RommeLocalPlayerHandPileView;

// The piles of a table of Romme. One for all matches of an app.
class RommePilesManager final : public match::PilesManager {
 public:
  using PilesManager::MoveCardToPile;

  // Null when there is none.
  RommePileView* GetPileView(RommePileType type, int index = 0) const {
    return RommePileView::Of(PilesManager::GetPileView(static_cast<int>(type), index));
  }
  RommePileView* GetPileView(const RommePileVo& pile) const { return GetPileView(pile.Type, pile.Index); }
  RommeLocalPlayerHandPileView* GetLocalHand() const;
  RommePileView* GetPileForCard(int cardId) const { return RommePileView::Of(PilesManager::GetPileForCard(cardId)); }
  void MoveCardToPile(int cardId, const RommePileVo& target, const match::CardMove& move = {}) {
    PilesManager::MoveCardToPile(cardId, static_cast<int>(target.Type), target.Index, move);
  }
  // At once.
  void CollectAllCards(RommePileType target) { PilesManager::CollectAllCards(static_cast<int>(target), 0, 0); }

  // After these, no card can be taken or laid down.
  void ResetInteractableSourcePiles();
  void ResetInteractableTargetPiles();

  // The number that a new meld gets.
  int GetNextEmptyMeldIndex() const;
  // Stops all melds from showing where a card fits.
  void ResetMeldViewsInteractionPreview();
  // Null while no card is dragged outside the hand.
  RommeCardView* GetDraggingCard() const;
  // Also when it is under the finger.
  bool IsLastCardOnLocalPlayerHand(const RommeCardView& card) const;

  // By type and index.
  std::vector<PileSnapshot> GetPileSnapshots() const;
  // The hash of all piles that the service knows, with its own numbers for the seats.
  std::string GetCustomHashCode() const;

 private:
  // Out of sight.
  int GetRestingPileType() const override { return static_cast<int>(RommePileType::Temp); }
  void MoveCard(match::PileCardView& cardView, match::PileView* source, match::PileView& target,
                const match::CardMove& move) override;

  base::Inject<RommeClientModel> rommeClientModel;
};

}  // namespace romme
