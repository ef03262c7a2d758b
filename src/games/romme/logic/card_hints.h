#pragma once

#include <vector>

#include "games/romme/model/romme_client_model.h"
#include "games/romme/table/romme_piles_manager.h"

namespace romme {

// What the table lets a player touch, and which card it points out as the last one of a hand.
class CardHints final {
 public:
  // Nothing may be touched until the service has answered.
  void ResetAllowedCardActions();
  void SetValidInteractionSources(const std::vector<DrawCardAction>& drawCardActions);

  // Of the active player. A card under his finger counts as well.
  void ShowLastCardHighlight();
  void ResetLastCardHighlight();

 private:
  RommePileView* FindActiveHand() const;

  base::Inject<RommeClientModel> clientModel;
  base::Inject<RommePilesManager> pilesManager;
};

}  // namespace romme
