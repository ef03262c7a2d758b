#include "match/piles/card_view_factory.h"

#include <algorithm>

namespace match {

const std::vector<engine::Handle<PileCardView>>& CardViewFactory::GetCardViews() {
  std::erase_if(cardViews, [](const auto& card) { return !card; });
  return cardViews;
}

PileCardView& CardViewFactory::GetCardView(int id) {
  const auto find = [this](int wanted) {
    const auto& all = GetCardViews();
    const auto found =
        std::find_if(all.begin(), all.end(), [wanted](const auto& card) { return card->GetId() == wanted; });
    return found == all.end() ? nullptr : found->Get();
  };
  if (PileCardView* known = find(id)) return *known;
  PileCardView* spare = find(PileCardView::Undefined);
  PileCardView& card = spare ? *spare : MakeCardView();
  card.Initialize(id, cardSpritesService->GetDeckSprites().BackCard);
  return card;
}

PileCardView& CardViewFactory::MakeCardView() {
  if (!unplaced) {
    unplaced = stage->GetRoot().AddChild("UnplacedCards");
    unplaced->SetActive(false);
  }
  auto& card = *viewLoader->Build(CardViewTemplate, *unplaced).Get<PileCardView>();
  cardViews.emplace_back(card);
  return card;
}

engine::Sprite* CardViewFactory::FindFront(int suit, int rank) const {
  const int index = GetSpriteIndexByCardValues(suit, rank);
  return index < 0 ? nullptr : cardSpritesService->GetDeckSprites().FrontCards.at(static_cast<std::size_t>(index));
}

void CardViewFactory::SetCardValues(PileCardView& cardView, int suit, int rank) {
  if (engine::Sprite* front = FindFront(suit, rank)) {
    cardView.SetFrontCardValues(suit, rank, front);
  } else {
    cardView.SetBackCardValues(suit, rank);
  }
}

engine::Sprite* CardViewFactory::GetSprite(int suit, int rank) const {
  engine::Sprite* front = FindFront(suit, rank);
  return front ? front : cardSpritesService->GetDeckSprites().BackCard;
}

void CardViewFactory::UpdateCardDeck() {
  for (const auto& card : GetCardViews()) {
    card->UpdateSprites(cardSpritesService->GetDeckSprites().BackCard, FindFront(card->GetSuit(), card->GetRank()));
  }
}

void CardViewFactory::SetAllCardsInteractable(bool isInteractable) {
  for (const auto& card : GetCardViews()) card->SetInteractable(isInteractable);
}

void CardViewFactory::Reset() {
  for (const auto& card : GetCardViews()) card->Reset();
}

bool CardViewFactory::MakeCardsAhead(int some, int amount) {
  const int missing = amount - static_cast<int>(GetCardViews().size());
  for (int made = 0; made < std::min(some, missing); ++made) MakeCardView();
  return missing > 0;
}

}  // namespace match
