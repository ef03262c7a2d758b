#pragma once

#include <string>
#include <vector>

#include "engine/nodes/handle.h"
#include "engine/stage.h"
#include "foundation/view_loader.h"
#include "interfaces/card_sprites.h"
#include "match/piles/pile_card_view.h"

namespace match {

// Has all cards of a table with piles, and the pictures of the deck for them. Cards that are free are used again for
// the next match. One for all matches of an app.
class CardViewFactory {
 public:
  // The view that each card is made from; it holds a PileCardView.
  explicit CardViewFactory(std::string cardViewTemplate) : CardViewTemplate(std::move(cardViewTemplate)) {}
  virtual ~CardViewFactory() = default;

  // The card with this id; a free one or a new one becomes it, where there is none.
  PileCardView& GetCardView(int id);
  // The card draws itself anew only when it is told.
  void SetCardValues(PileCardView& cardView, int suit, int rank);
  // The back for a card without a picture.
  engine::Sprite* GetSprite(int suit, int rank) const;
  // All cards show the deck that the player has now.
  void UpdateCardDeck();
  void SetAllCardsInteractable(bool isInteractable);
  // All cards are free.
  void Reset();
  // Makes some of the cards that are missing to that amount. False when there are enough.
  bool MakeCardsAhead(int some, int amount);

 protected:
  // The card's place among the fronts of the deck; -1 for none.
  virtual int GetSpriteIndexByCardValues(int suit, int rank) const = 0;

 private:
  // Those that have gone with their table are forgotten.
  const std::vector<engine::Handle<PileCardView>>& GetCardViews();
  // Null for a card without a picture.
  engine::Sprite* FindFront(int suit, int rank) const;
  PileCardView& MakeCardView();

  std::string CardViewTemplate;
  std::vector<engine::Handle<PileCardView>> cardViews;
  // Holds new cards, out of sight, until they lie somewhere.
  engine::Handle<engine::Node> unplaced;
  base::Inject<engine::Stage> stage;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
};

}  // namespace match
