#pragma once

#include <string>
#include <vector>

#include "engine/nodes/handle.h"
#include "engine/stage.h"
#include "foundation/view_loader.h"
#include "interfaces/card_sprites.h"
#include "match/piles/pile_card_view.h"

namespace match {

// Makes and finds the cards of a table with piles, and gives them the pictures of the deck. Free cards are used again
// for the next match. There is one for all matches of an app.
class CardViewFactory {
 public:
  // The view that each card is made from; it holds a PileCardView.
  explicit CardViewFactory(std::string cardViewTemplate) : CardViewTemplate(std::move(cardViewTemplate)) {}
  virtual ~CardViewFactory() = default;

  // Returns the card with this id. If there is none, a free or a new card gets the id.
  PileCardView& GetCardView(int id);
  // Doesn't redraw the card; PileCardView::UpdateCardView() does.
  void SetCardValues(PileCardView& cardView, int suit, int rank);
  // The back for a card without a picture.
  engine::Sprite* GetSprite(int suit, int rank) const;
  // Gives all cards the pictures of the player's current deck.
  void UpdateCardDeck();
  void SetAllCardsInteractable(bool isInteractable);
  // Makes all cards available for other ids.
  void Reset();
  // Makes up to `some` new cards, until there are `amount` in all. Returns false when there were enough.
  bool MakeCardsAhead(int some, int amount);

 protected:
  // The card's place among the fronts of the deck; -1 for none.
  virtual int GetSpriteIndexByCardValues(int suit, int rank) const = 0;

 private:
  // Forgets the cards that were destroyed with their table.
  const std::vector<engine::Handle<PileCardView>>& GetCardViews();
  // Null for a card without a picture.
  engine::Sprite* FindFront(int suit, int rank) const;
  PileCardView& MakeCardView();

  std::string CardViewTemplate;
  std::vector<engine::Handle<PileCardView>> cardViews;
  // Holds new cards, out of sight, until a pile takes them.
  engine::Handle<engine::Node> unplaced;
  base::Inject<engine::Stage> stage;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
};

}  // namespace match
