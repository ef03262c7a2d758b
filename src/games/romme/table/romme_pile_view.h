#pragma once

#include "games/romme/table/romme_card_view.h"
#include "match/piles/pile_view.h"

namespace romme {

// A pile on a table of Romme. Hands are counted from this player, who has hand 0.
//   <RommePileView type="Discard" with="RommePileLayouterDiscard PointerArea">
class RommePileView : public match::PileView {
 public:
  // All piles on this table have this type.
  static RommePileView* Of(match::PileView* pile) { return static_cast<RommePileView*>(pile); }

  RommePileType GetType() const { return static_cast<RommePileType>(TypeId); }
  RommePileVo GetPile() const { return {GetType(), PileIndex}; }
  bool IsOpponentsPile() const { return GetType() == RommePileType::PlayerHand && PileIndex != 0; }

  RommeCards GetCards() const;
  std::vector<RommeCardView*> GetRommeCardViews() const;

  void RemoveCardView(match::PileCardView& cardView, const match::CardMove& move) override;

  // Takes as little room as it can.
  virtual void CompressLayout(float animationTimeMultiplier) { UpdateLayout(animationTimeMultiplier); }

  void Configure(engine::Attributes& attributes);

 private:
  BOOST_DESCRIBE_CLASS(RommePileView, (match::PileView), (), (), ())
};

}  // namespace romme
