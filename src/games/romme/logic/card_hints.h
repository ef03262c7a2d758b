#pragma once

#include <vector>

#include "games/romme/model/romme_client_model.h"
#include "games/romme/table/romme_piles_manager.h"

namespace romme {

// Sets what the player may touch, and highlights the last card of a hand.
class CardHints final {
 public:
  // Nothing may be touched until the service has answered.
  void ResetAllowedCardActions();
  void SetValidInteractionSources(const std::vector<DrawCardAction>& drawCardActions);

  // For the active player. A card that is being dragged still counts as part of his hand.
  void ShowLastCardHighlight();
  void ResetLastCardHighlight();

 private:
  RommePileView* FindActiveHand() const;

  base::Inject<RommeClientModel> clientModel;
  base::Inject<RommePilesManager> pilesManager;
};

}  // namespace romme
