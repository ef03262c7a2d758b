#include "games/romme/table/romme_meld_pile_view.h"

#include <algorithm>

#include "engine/hits.h"
#include "rules/romme/melds.h"

namespace romme {

using Mode = AddCardInteractionMode;

void RommePileLayouterMeld::Configure(engine::Attributes& attributes) {
  PileLayouter::Configure(attributes);
  offsetPerCard = attributes.Number("step", offsetPerCard);
  completeMeldOffsetPerCard = attributes.Number("complete-step", completeMeldOffsetPerCard);
}

void RommePileLayouterMeld::UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) {
  Layout(cardViews, offsetPerCard, animationTimeMultiplier);
}

void RommePileLayouterMeld::Compress(const Cards& cardViews, float animationTimeMultiplier) {
  RommeCards cards;
  for (match::PileCardView* card : cardViews) cards.push_back(RommeCardView::Of(*card).GetCard());
  const bool hasJoker =
      std::any_of(cards.begin(), cards.end(), [](const RommeCardVo& card) { return card.Rank == RommeRank::Joker; });
  const bool isComplete = !hasJoker && RommeSharedCoreGameUtils::IsCompleteSetOrSequence(cards);
  Layout(cardViews, isComplete ? completeMeldOffsetPerCard : offsetPerCard, animationTimeMultiplier);
}

void RommePileLayouterMeld::Layout(const Cards& cardViews, float step, float animationTimeMultiplier) {
  PileLayouter::UpdateLayout(cardViews, animationTimeMultiplier);
  if (cardViews.empty()) return;
  float x = cardViews.front()->GetNode().GetSize().x / 2;
  for (match::PileCardView* card : cardViews) {
    MoveCardTo(*card, {x, 0}, 0, {.TimeMultiplier = animationTimeMultiplier});
    x += step;
  }
}

void RommeMeldPileView::AddCardView(match::PileCardView& cardView, const match::CardMove& move) {
  cardSize = cardView.GetNode().GetSize();
  RommePileView::AddCardView(cardView, move);
  RommeCardView::Of(cardView).ShowUpdateHighlight(true, true);
}

void RommeMeldPileView::UpdateLayout(float animationTimeMultiplier) {
  RommePileView::UpdateLayout(animationTimeMultiplier);
  UpdateSize();
}

void RommeMeldPileView::CompressLayout(float animationTimeMultiplier) {
  auto& layouter = *GetNode().Get<RommePileLayouterMeld>();
  layouter.SetCardContainer(GetCardContainer());
  layouter.SortSiblings(cardViews);
  layouter.Compress(cardViews, animationTimeMultiplier);
  UpdateSize();
}

engine::Vec2 RommeMeldPileView::GetSize() const {
  if (cardViews.empty()) return {};
  return {cardViews.back()->TargetTransformValues.GetX() + cardSize.x / 2, cardSize.y};
}

void RommeMeldPileView::UpdateSize() {
  GetNode().SetSize(GetSize());
  MeldUpdated.Raise();
}

void RommeMeldPileView::RemoveBoardHighlights() {
  for (match::PileCardView* card : cardViews) RommeCardView::Of(*card).ShowUpdateHighlight(false, false);
}

void RommeMeldPileView::ShowPossibleAddCardActions(const std::vector<MoveCardAction>& moves,
                                                   const engine::PointerEvent* pointer) {
  if (moves.empty()) {
    HighlightInteractionMode(Mode::None);
  } else if (moves.size() == 2) {
    HighlightInteractionMode(pointer ? GetAddCardInteractionMode(pointer) : Mode::PrependAndAppend);
  } else if (moves.front().ReplacedJokerCardId < 0) {
    HighlightInteractionMode(moves.front().PositionIndex == 0 ? Mode::Prepend : Mode::Append);
  } else if (match::PileCardView* joker = GetCardView(moves.front().ReplacedJokerCardId)) {
    joker->SetSelected(true);
  }
}

void RommeMeldPileView::ResetPossibleAddCardActions() {
  HighlightInteractionMode(Mode::None);
  for (match::PileCardView* card : cardViews) card->SetSelected(false);
}

AddCardInteractionMode RommeMeldPileView::GetAddCardInteractionMode(const engine::PointerEvent* pointer) const {
  if (!pointer || !IsInteractableTarget) return Mode::None;
  if (engine::IsPointerOver(pointer->Position, *AppendArea)) return Mode::Append;
  return engine::IsPointerOver(pointer->Position, *PrependArea) ? Mode::Prepend : Mode::None;
}

void RommeMeldPileView::HighlightInteractionMode(Mode mode) {
  const bool isShown = mode != Mode::None && mode != Mode::Exchange;
  AddCardPreviewIndicator->SetActive(isShown);
  if (!isShown) return;
  const float step = GetNode().Get<RommePileLayouterMeld>()->GetOffsetPerCard();
  const float height = AddCardPreviewIndicator->GetSize().y;
  const bool isAtEnd = mode == Mode::Append;
  const engine::Vec2 left{isAtEnd ? 1.0f : 0.0f, 0.5f};
  const engine::Vec2 right{mode == Mode::Prepend ? 0.0f : 1.0f, 0.5f};
  AddCardPreviewIndicator->SetAnchors(left, right);
  AddCardPreviewIndicator->SetPivot(left);
  AddCardPreviewIndicator->SetAnchoredPosition({isAtEnd ? step : -step, 0});
  AddCardPreviewIndicator->SetSize({mode == Mode::PrependAndAppend ? GetSize().x + 2 * step : step, height});
}

}  // namespace romme
