#pragma once

#include "foundation/message_bus.h"
#include "rules/tarot/cards.h"

namespace tarot {

// What the player chooses in the popups of Tarot.
struct TarotCoreGameBusMessages {
  struct UserInteractionBiddingContractSelected : foundation::IBusMessage {
    TarotContractType ContractType = TarotContractType::None;
  };
  struct UserInteractionCallKingSelected : foundation::IBusMessage {
    TarotCardVo SelectedCard;
  };
};

}  // namespace tarot
