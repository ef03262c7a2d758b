#pragma once

#include <array>

#include "base/event.h"
#include "engine/pointer.h"
#include "games/romme/table/romme_pile_view.h"
#include "rules/romme/messages.h"

namespace romme {

// Where a card would go in a meld.
enum class AddCardInteractionMode { None, Prepend, Append, Exchange, PrependAndAppend };

// Lays a meld out from the left edge of its first card: step="84" complete-step="15"
class RommePileLayouterMeld final : public match::PileLayouter {
 public:
  void Configure(engine::Attributes& attributes);
  void UpdateLayout(const Cards& cardViews, float animationTimeMultiplier) override;
  // Moves the cards together if no other card fits any more.
  void Compress(const Cards& cardViews, float animationTimeMultiplier);
  float GetOffsetPerCard() const { return offsetPerCard; }

 private:
  void Layout(const Cards& cardViews, float step, float animationTimeMultiplier);

  float offsetPerCard = 90;
  float completeMeldOffsetPerCard = 15;
  BOOST_DESCRIBE_CLASS(RommePileLayouterMeld, (match::PileLayouter), (), (), ())
};

// A meld on the table. It is as large as its cards, and shows where the chosen card fits.
class RommeMeldPileView final : public RommePileView {
 public:
  // After every layout.
  base::Event<> MeldUpdated;

  // Without a pointer it shows all places.
  void ShowPossibleAddCardActions(const std::vector<MoveCardAction>& moves, const engine::PointerEvent* pointer);
  void ResetPossibleAddCardActions();
  AddCardInteractionMode GetAddCardInteractionMode(const engine::PointerEvent* pointer) const;
  void HighlightInteractionMode(AddCardInteractionMode mode);
  void RemoveBoardHighlights();
  // Its size when all cards have arrived.
  engine::Vec2 GetSize() const;

  void AddCardView(match::PileCardView& cardView, const match::CardMove& move) override;
  void UpdateLayout(float animationTimeMultiplier) override;
  void CompressLayout(float animationTimeMultiplier) override;

 private:
  void UpdateSize();

  engine::Vec2 cardSize;
  engine::Child<engine::Node> PrependArea, AppendArea, AddCardPreviewIndicator;
  BOOST_DESCRIBE_CLASS(RommeMeldPileView, (RommePileView), (), (), (PrependArea, AppendArea, AddCardPreviewIndicator))
};

}  // namespace romme
