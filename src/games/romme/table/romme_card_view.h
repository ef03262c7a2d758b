#pragma once

#include "engine/motion/animator.h"
#include "foundation/view_loader.h"
#include "match/piles/pile_card_view.h"
#include "rules/romme/cards.h"

namespace romme {

// Shows by its colour which meld of the hand a card belongs to.
class CardMeldHighlight final : public engine::Component {
 public:
  static constexpr int None = -1;
  void SetMeldIndex(int index);

 private:
  int meldIndex = 0;
  engine::Children<engine::Node> Highlight;
  BOOST_DESCRIBE_CLASS(CardMeldHighlight, (), (), (), (Highlight))
};

// Makes the last card of a hand glow. The glow is created when needed, and destroyed when its animation has ended.
class RommeLastCardEffectView final : public engine::Component {
 public:
  bool IsShowing() const { return effect != nullptr; }
  void ShowEffect();
  void FinishEffect() { End("OnFinish"); }
  void CancelEffect() { End("OnCancel"); }

 private:
  void OnDisabled() override;
  void End(const char* trigger);

  engine::Handle<engine::Animator> effect;
  engine::Handle<engine::Animator> fadingEffect;
  base::Inject<foundation::IViewLoader> viewLoader;
};

// A card on a table of Romme, with the signs that it may carry.
class RommeCardView final : public match::PileCardView {
 public:
  // All cards on this table have this type.
  static RommeCardView& Of(match::PileCardView& card) { return static_cast<RommeCardView&>(card); }

  // Without a face if this player must not see it.
  RommeCardVo GetCard() const {
    return {GetId(), static_cast<RommeRank>(GetRank()), static_cast<RommeSuit>(GetSuit())};
  }

  void Reset() override;

  void SetMeldIndex(int index) { MeldHighlight->SetMeldIndex(index); }
  // Shows that something is wrong with the card; `intensify` also makes it jump.
  void ShowErrorHighlight(bool show, bool intensify = false);
  // Marks the card as new in its meld.
  void ShowUpdateHighlight(bool show, bool instant);
  void ShowLastCardEffect(bool show, bool finishImmediate);
  void FinishLastCardEffect() { LastCardEffectView->FinishEffect(); }

 private:
  std::string GetSuitString(int suit) const override { return ToString(static_cast<RommeSuit>(suit)); }
  std::string GetRankString(int rank) const override { return ToString(static_cast<RommeRank>(rank)); }

  engine::Child<CardMeldHighlight> MeldHighlight;
  engine::Child<engine::Node> HighlightError;
  engine::Child<engine::CanvasGroup> HighlightUpdate;
  engine::Child<RommeLastCardEffectView> LastCardEffectView;
  BOOST_DESCRIBE_CLASS(RommeCardView, (match::PileCardView), (), (),
                       (MeldHighlight, HighlightError, HighlightUpdate, LastCardEffectView))

  engine::Tween errorSequence;
  engine::Tween highlightUpdateTween;
};

}  // namespace romme
