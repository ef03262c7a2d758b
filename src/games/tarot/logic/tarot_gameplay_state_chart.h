#pragma once

#include "base/clock.h"
#include "games/tarot/model/tarot_client_model.h"
#include "games/tarot/model/tarot_core_game_messages.h"
#include "games/tarot/tarot_ids.h"
#include "match/gameplay/gameplay_state_chart.h"

namespace tarot {

// Leads the player through a match of Tarot: sends his choices to the service, one per turn, and ends a turn whose time
// is over.
class TarotGameplayStateChart final : public match::GameplayStateChart {
 private:
  using Messages = TarotCoreGameBusMessages;

  void SubscribeToGameplayMessages() override;
  void UnsubscribeFromGameplayMessages() override;

  void OnActivePlayerChanged(const match::CoreGameMessages::ActivePlayerChanged& message);
  void OnTimeOut();
  void OnUserInteractionBiddingContractSelected(const Messages::UserInteractionBiddingContractSelected& message);
  void OnUserInteractionCallKingSelected(const Messages::UserInteractionCallKingSelected& message);
  void Answer(const char* key, std::shared_ptr<rules::IClientMessageValue> choice);
  void EndTurn() { messageBus->Publish(match::CoreGameMessages::ActivePlayerChanged{}); }

  base::Routine timeOut;
  base::Inject<TarotClientModel> tarotClientModel;
  base::Inject<TarotUiCatalog> tarotUiCatalog;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace tarot
