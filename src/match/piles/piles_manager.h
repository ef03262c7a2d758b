#pragma once

#include <vector>

#include "match/piles/card_view_factory.h"
#include "match/piles/pile_view.h"

// Take match/piles for games where hidden cards too have their numbers, and their places in a pile. Where one hidden
// card is like another, take match/cards.
namespace match {

// Knows all piles of the table and moves cards between them. One for all matches of an app; where a type and an index
// are given twice, the first pile keeps them.
class PilesManager {
 public:
  virtual ~PilesManager() = default;

  // Also when another pile has its type and index.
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

  // A missing card or pile is told to the log, and nothing moves.
  void MoveCardToPile(int cardId, int type, int index = 0, const CardMove& move = {});
  void MoveCardToPile(PileCardView* cardView, PileView* targetPileView, const CardMove& move = {});

  // The top card of each pile goes first. All fly together when they have been gathered.
  void CollectAllCards(int targetType, int targetIndex = 0, float animationTimeMultiplier = 1);
  void CollectCards(const std::vector<int>& sourceTypes, int targetType, int targetIndex = 0,
                    float animationTimeMultiplier = 1);
  void CollectCards(PileView* targetPileView, const std::vector<PileView*>& sources, float animationTimeMultiplier);
  // All cards are free, and rest on one pile.
  void ClearTable();

 protected:
  virtual int GetRestingPileType() const { return 0; }
  // All that moves goes through here. A card that lies nowhere yet has no source.
  virtual void MoveCard(PileCardView& cardView, PileView* source, PileView& target, const CardMove& move);

  base::Inject<CardViewFactory> cardViewFactory;

 private:
  std::vector<PileView*> pileViews;
};

}  // namespace match
