#include "games/tarot/table/tarot_piles.h"

#include <algorithm>

#include "match/piles/named_attribute.h"

namespace tarot {

void TarotPileView::Configure(engine::Attributes& attributes) {
  PileView::Configure(attributes);
  TypeId = static_cast<int>(match::ReadNamed(attributes, "type", TarotPileType::Deal));
}

void TarotPileView::UpdateLayout(float animationTimeMultiplier) {
  PileView::UpdateLayout(animationTimeMultiplier);
  if (PileName) PileName->GetNode().SetActive(!cardViews.empty());
}

void TarotPileView::Sort(const CardOrder&) {
  const auto faceOf = [](const match::PileCardView& card) {
    return TarotCardVo{card.GetId(), static_cast<TarotRank>(card.GetRank()), static_cast<TarotSuit>(card.GetSuit())};
  };
  std::stable_sort(cardViews.begin(), cardViews.end(), [&faceOf](const auto* left, const auto* right) {
    return LiesBefore(faceOf(*left), faceOf(*right));
  });
  UpdateLayout(1);
}

}  // namespace tarot
