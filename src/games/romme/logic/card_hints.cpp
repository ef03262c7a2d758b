#include "games/romme/logic/card_hints.h"

#include "base/log.h"

namespace romme {

void CardHints::ResetAllowedCardActions() {
  clientModel->ResetAllowedActions();
  pilesManager->ResetInteractableTargetPiles();
  pilesManager->ResetInteractableSourcePiles();
}

void CardHints::SetValidInteractionSources(const std::vector<DrawCardAction>& drawCardActions) {
  for (const DrawCardAction& action : drawCardActions) {
    RommePileView* pile = action.Card ? pilesManager->GetPileForCard(action.Card->Id) : nullptr;
    if (!pile) continue;
    pile->IsInteractableSource = true;
    base::LogInfo("Setting as interactable Source:: {}", ToString(pile->GetPile()));
  }
}

RommePileView* CardHints::FindActiveHand() const {
  if (clientModel->ActivePlayerIndex < 0) return nullptr;
  const int hand = clientModel->ConvertToLocalPlayerBasedIndex(clientModel->ActivePlayerIndex);
  return pilesManager->GetPileView(RommePileType::PlayerHand, hand);
}

void CardHints::ShowLastCardHighlight() {
  const RommePileView* hand = FindActiveHand();
  if (!hand || hand->AmountCards() != 1 || pilesManager->GetDraggingCard()) return;
  hand->GetRommeCardViews().front()->ShowLastCardEffect(true, false);
}

void CardHints::ResetLastCardHighlight() {
  const RommePileView* hand = FindActiveHand();
  if (!hand) return;
  for (RommeCardView* card : hand->GetRommeCardViews()) card->ShowLastCardEffect(false, true);
}

}  // namespace romme
