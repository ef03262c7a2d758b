#pragma once

#include "match/piles/pile_layouters.h"
#include "match/piles/piles_manager.h"
#include "rules/tarot/cards.h"

namespace tarot {

// A pile on a table of Tarot. Hands are counted from this player, who has hand 0.
//   <TarotPileView type="Dog" with="TarotPileLayouterFan">
class TarotPileView final : public match::PileView {
 public:
  TarotPileVo GetPile() const { return {static_cast<TarotPileType>(TypeId), PileIndex}; }
  void Configure(engine::Attributes& attributes);
  void UpdateLayout(float animationTimeMultiplier) override;
  // Sorts the cards as players hold them. Those that this player can't see keep their order.
  void Sort(const CardOrder&) override;

 private:
  // Names the pile while it has cards.
  engine::OptionalChild<engine::Text> PileName;
  BOOST_DESCRIBE_CLASS(TarotPileView, (match::PileView), (), (), (PileName))
};

// The player sees each card fly to its place in his hand.
class TarotPileLayouterFan final : public match::PileLayouterFan {
  float GetTimeMultiplier(float animationTimeMultiplier) const override { return animationTimeMultiplier; }
  BOOST_DESCRIBE_CLASS(TarotPileLayouterFan, (match::PileLayouterFan), (), (), ())
};

// The piles of a table of Tarot. There is one manager for all matches of an app.
class TarotPilesManager final : public match::PilesManager {
 public:
  // Null when there is none.
  match::PileView* GetPileView(const TarotPileVo& pile) const {
    return PilesManager::GetPileView(static_cast<int>(pile.Type), pile.Index);
  }

 private:
  int GetRestingPileType() const override { return static_cast<int>(TarotPileType::Deal); }
};

}  // namespace tarot
