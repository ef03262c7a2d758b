#pragma once

#include <functional>
#include <vector>

#include "engine/views/attributes.h"
#include "engine/views/parts.h"
#include "match/piles/pile_card_view.h"
#include "match/piles/pile_layouter.h"

namespace match {

// How a card enters or leaves a pile, or moves within it.
struct CardMove {
  // In the pile's order, from the bottom; -1 for the top.
  int Position = -1;
  // If false, the cards stay where they are until the pile is laid out.
  bool UpdateLayout = true;
  // Multiplies the pile's usual time; 0 places the cards immediately.
  float TimeMultiplier = 1;
};

// One place on the table for cards, in the order in which they lie: a draw pile, a hand, a meld. The layouter on its
// node decides where each card goes. Each game has its own numbers for the types of piles.
//   <PileView type="1" index="0" with="PileLayouterStack PointerArea">
class PileView : public engine::Component {
 public:
  // True when the first card belongs below the second.
  using CardOrder = std::function<bool(const PileCardView&, const PileCardView&)>;

  int TypeId = 0;
  // Tells piles of one kind apart, such as the hands of the seats.
  int PileIndex = 0;
  // Whether PilesPresenter registers the pile with the PilesManager.
  bool AutoRegistration = true;
  // Whether the player can take a card from here now, and whether he can put one here.
  bool IsInteractableSource = false;
  bool IsInteractableTarget = false;

  // The last one lies on top.
  const std::vector<PileCardView*>& GetCardViews() const { return cardViews; }
  int AmountCards() const { return static_cast<int>(cardViews.size()); }
  // Null for an empty pile.
  PileCardView* GetTopCard() const { return cardViews.empty() ? nullptr : cardViews.back(); }
  // Null when there is none.
  PileCardView* GetCardView(int cardId) const;
  // -1 when it lies elsewhere.
  int GetCardViewIndexPosition(const PileCardView& cardView) const;
  bool HasCardView(const PileCardView& cardView) const { return GetCardViewIndexPosition(cardView) >= 0; }
  bool HasCardView(int cardId) const { return GetCardView(cardId) != nullptr; }

  // The card stays where it is on the screen; the layout moves it from there. The caller removes it from its old pile.
  virtual void AddCardView(PileCardView& cardView, const CardMove& move);
  virtual void RemoveCardView(PileCardView& cardView, const CardMove& move);
  void MoveCardViewToIndex(PileCardView& cardView, const CardMove& move);

  // Does nothing here: only hands can be sorted.
  virtual void Sort(const CardOrder&) {}
  virtual void UpdateLayout(float animationTimeMultiplier);
  float GetCardAnimationTime() const;

  // index="1" face-down="true" auto-registration="false" rise="30" lets-pointer-through="true"; each game reads the
  // type.
  void Configure(engine::Attributes& attributes);

 protected:
  // Null if the node has no layouter.
  PileLayouter* GetPileLayouter() const;
  engine::Node& GetCardContainer() const { return CardContainer ? *CardContainer : GetNode(); }

  std::vector<PileCardView*> cardViews;

 private:
  // Cards that enter show their backs.
  bool forceFaceDown = false;
  // How far a selected card stands out.
  float elevationDistance = 100;
  // The parent of the cards, if it is not the pile's own node.
  engine::OptionalChild<engine::Node> CardContainer;
  BOOST_DESCRIBE_CLASS(PileView, (), (), (), (CardContainer))
};

}  // namespace match
