#include "match/widgets/card_look_cycle_widget.h"

#include <algorithm>

namespace match {

void CardLookCycleWidget::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { ShowNextDeck().Forget(); });
}

base::Task<> CardLookCycleWidget::ShowNextDeck() {
  const auto decks = ruleSetService->GetAvailableDecksForRulesByMarket(ruleSet, marketService->Market());
  if (decks.empty()) co_return;
  const interfaces::InteractionBlock block{*interactionBlockService};
  const auto current = std::find(decks.begin(), decks.end(), cardSpritesService->CurrentFrontId());
  const bool isLast = current == decks.end() || current + 1 == decks.end();
  co_await cardSpritesService->LoadCardDeck(isLast ? decks.front() : *(current + 1),
                                            cardSpritesService->CurrentBackId(),
                                            cardSpritesService->CurrentDeckColorType());
}

}  // namespace match
