#include "match/piles/piles_manager.h"

#include <algorithm>

#include "base/log.h"

namespace match {

bool PilesManager::IsPileViewRegistered(const PileView& pileView) const {
  return HasPileView(pileView.TypeId, pileView.PileIndex);
}

void PilesManager::RegisterPileView(PileView& pileView) {
  if (!IsPileViewRegistered(pileView)) pileViews.push_back(&pileView);
}

std::vector<PileView*> PilesManager::GetPileViewsByType(int type) const {
  std::vector<PileView*> found;
  std::copy_if(pileViews.begin(), pileViews.end(), std::back_inserter(found),
               [type](const PileView* pile) { return pile->TypeId == type; });
  return found;
}

PileView* PilesManager::GetPileView(int type, int index) const {
  const auto found = std::find_if(pileViews.begin(), pileViews.end(), [&](const PileView* pile) {
    return pile->TypeId == type && pile->PileIndex == index;
  });
  return found == pileViews.end() ? nullptr : *found;
}

PileView* PilesManager::GetPileForCard(const PileCardView& cardView) const {
  const auto found = std::find_if(pileViews.begin(), pileViews.end(),
                                  [&](const PileView* pile) { return pile->HasCardView(cardView); });
  return found == pileViews.end() ? nullptr : *found;
}

PileView* PilesManager::GetPileForCard(int cardId) const {
  const auto found =
      std::find_if(pileViews.begin(), pileViews.end(), [&](const PileView* pile) { return pile->HasCardView(cardId); });
  return found == pileViews.end() ? nullptr : *found;
}

void PilesManager::MoveCardToPile(int cardId, int type, int index, const CardMove& move) {
  MoveCardToPile(&cardViewFactory->GetCardView(cardId), GetPileView(type, index), move);
}

void PilesManager::MoveCardToPile(PileCardView* cardView, PileView* targetPileView, const CardMove& move) {
  if (cardView && targetPileView) {
    MoveCard(*cardView, GetPileForCard(*cardView), *targetPileView, move);
    return;
  }
  base::LogWarning("Can not move cardView: {} to targetPile: {}", cardView ? cardView->GetNode().GetName() : "",
                   targetPileView ? targetPileView->GetNode().GetName() : "");
}

void PilesManager::MoveCard(PileCardView& cardView, PileView* source, PileView& target, const CardMove& move) {
  if (source == &target) {
    target.MoveCardViewToIndex(cardView, move);
    return;
  }
  if (source) source->RemoveCardView(cardView, move);
  target.AddCardView(cardView, move);
  cardView.UpdateCardView(true);
}

void PilesManager::CollectAllCards(int targetType, int targetIndex, float animationTimeMultiplier) {
  CollectCards(GetPileView(targetType, targetIndex), pileViews, animationTimeMultiplier);
}

void PilesManager::ClearTable() {
  CollectAllCards(GetRestingPileType(), 0, 0);
  cardViewFactory->Reset();
}

void PilesManager::CollectCards(const std::vector<int>& sourceTypes, int targetType, int targetIndex,
                                float animationTimeMultiplier) {
  PileView* target = GetPileView(targetType, targetIndex);
  for (const int type : sourceTypes) CollectCards(target, GetPileViewsByType(type), animationTimeMultiplier);
}

void PilesManager::CollectCards(PileView* targetPileView, const std::vector<PileView*>& sources,
                                float animationTimeMultiplier) {
  if (!targetPileView) return;
  for (PileView* source : sources) {
    if (source == targetPileView) continue;
    while (PileCardView* card = source->GetTopCard()) MoveCard(*card, source, *targetPileView, {.UpdateLayout = false});
    source->UpdateLayout(0);
  }
  targetPileView->UpdateLayout(animationTimeMultiplier);
}

}  // namespace match
