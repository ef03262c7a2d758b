#include "match/piles/piles_presenter.h"

#include <algorithm>

namespace match {

void PilesPresenter::OnBeforeOpen() {
  for (PileView* pile : GetNode().GetAllInChildren<PileView>(true)) {
    if (!pile->AutoRegistration || tablePiles->IsPileViewRegistered(*pile)) continue;
    tablePiles->RegisterPileView(*pile);
    registeredPiles.push_back(pile);
  }
  messageBus->Subscribe<interfaces::DeckSpriteMessages::Loaded>(WhileOpen(),
                                                                [this](const auto&) { tableCards->UpdateCardDeck(); });
  MakeCards().Forget();
}

base::Routine PilesPresenter::MakeCards() {
  constexpr int CardsPerFrame = 3;
  while (tableCards->MakeCardsAhead(CardsPerFrame, cardsInGame)) co_await base::NextFrame();
}

// The next match finds a clean table, however this one was left.
void PilesPresenter::OnClosed() {
  dealingSequence.Kill();
  tablePiles->ClearTable();
  for (const PileView* pile : registeredPiles) tablePiles->UnregisterPileView(*pile);
  registeredPiles.clear();
}

void PilesPresenter::GatherCards(const std::vector<PileCardView*>& inOrderOfDeal, PileView* pile) {
  if (!pile) return;
  std::for_each(inOrderOfDeal.rbegin(), inOrderOfDeal.rend(), [&](PileCardView* card) {
    const int top = pile->HasCardView(*card) ? pile->AmountCards() - 1 : -1;
    tablePiles->MoveCardToPile(card, pile, {.Position = top, .UpdateLayout = false});
  });
  pile->UpdateLayout(0);
}

}  // namespace match
