#pragma once

#include <vector>

#include "match/piles/card_view_factory.h"
#include "match/piles/pile_view.h"

// Use match/piles for games whose hidden cards have ids too, and places in a pile. If hidden cards are interchangeable,
// use match/cards.
namespace match {

// Knows all piles of the table and moves cards between them. There is one for all matches of an app. If two piles have
// the same type and index, only the first is registered.
class PilesManager {
 public:
  virtual ~PilesManager() = default;

  // Also true when another pile has the same type and index.
  bool IsPileViewRegistered(const PileView& pileView) const;
  void RegisterPileView(PileView& pileView);
  void UnregisterPileView(const PileView& pileView) { std::erase(pileViews, &pileView); }

  // In the order of their registration.
  const std::vector<PileView*>& GetPileViews() const { return pileViews; }
  std::vector<PileView*> GetPileViewsByType(int type) const;
  // Null when there is none.
  PileView* GetPileView(int type, int index = 0) const;
  bool HasPileView(int type, int index = 0) const { return GetPileView(type, index) != nullptr; }
  PileView* GetPileForCard(const PileCardView& cardView) const;
  PileView* GetPileForCard(int cardId) const;

  // If the card or the pile is missing, logs a warning and moves nothing.
  void MoveCardToPile(int cardId, int type, int index = 0, const CardMove& move = {});
  void MoveCardToPile(PileCardView* cardView, PileView* targetPileView, const CardMove& move = {});

  // The top card of each pile goes first. All fly together when they have been gathered.
  void CollectAllCards(int targetType, int targetIndex = 0, float animationTimeMultiplier = 1);
  void CollectCards(const std::vector<int>& sourceTypes, int targetType, int targetIndex = 0,
                    float animationTimeMultiplier = 1);
  void CollectCards(PileView* targetPileView, const std::vector<PileView*>& sources, float animationTimeMultiplier);
  // Puts all cards on one pile, and makes them available for other ids.
  void ClearTable();

 protected:
  virtual int GetRestingPileType() const { return 0; }
  // Every move goes through here. `source` is null for a card that is in no pile yet.
  virtual void MoveCard(PileCardView& cardView, PileView* source, PileView& target, const CardMove& move);

  base::Inject<CardViewFactory> cardViewFactory;

 private:
  std::vector<PileView*> pileViews;
};

}  // namespace match
