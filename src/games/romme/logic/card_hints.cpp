#include "games/romme/logic/table_marks.h"

namespace romme {

void TableMarks::ResetAllowedCardActions() {
  clientModel->ResetAllowedActions();
  pilesManager->ResetInteractableTargetPiles();
  pilesManager->ResetInteractableSourcePiles();
}

void TableMarks::SetValidInteractionSources(const std::vector<DrawCardAction>& drawCardActions) {
  for (const DrawCardAction& action : drawCardActions) {
    match::PileView* pile = action.Card ? pilesManager->GetPileForCard(action.Card->Id) : nullptr;
    if (pile) pile->IsInteractableSource = true;
  }
}

RommePileView* TableMarks::FindActiveHand() const {
  if (clientModel->ActivePlayerIndex < 0) return nullptr;
  const int hand = clientModel->ConvertToLocalPlayerBasedIndex(clientModel->ActivePlayerIndex);
  return pilesManager->GetPileView(RommePileType::PlayerHand, hand);
}

void TableMarks::ShowLastCardHighlight() {
  const RommePileView* hand = FindActiveHand();
  if (!hand || hand->AmountCards() != 1 || pilesManager->GetDraggingCard()) return;
  hand->GetRommeCardViews().front()->ShowLastCardEffect(true, false);
}

void TableMarks::ResetLastCardHighlight() {
  const RommePileView* hand = FindActiveHand();
  if (!hand) return;
  for (RommeCardView* card : hand->GetRommeCardViews()) card->ShowLastCardEffect(false, true);
}

}  // namespace romme
