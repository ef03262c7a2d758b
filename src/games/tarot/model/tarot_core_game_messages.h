#pragma once

#include <string>
#include <vector>

#include "foundation/message_bus.h"
#include "rules/tarot/cards.h"

namespace tarot {

// One card of a deal.
struct DealCardInfoVo {
  TarotCardVo CardVo;
  // Hands count from this player, who has hand 0.
  TarotPileVo TargetPileVo;
};

// What the parts of a match of Tarot tell each other.
struct TarotCoreGameBusMessages {
  struct DealCards : foundation::IBusMessage {
    // In the order in which they are dealt.
    std::vector<DealCardInfoVo> DealCardInfoList;
    bool MoveInstant = false;
  };
  // All cards are needed now.
  struct FinishDealing : foundation::IBusMessage {};
  // The dog is turned over. When all have seen it, it goes to the taker's hand.
  struct TakeDog : foundation::IBusMessage {
    TarotCards Cards;
    TarotPileVo Hand;
    bool MoveInstant = false;
  };
  // Those that lie there already stay as they are.
  struct MoveCards : foundation::IBusMessage {
    TarotCards Cards;
    TarotPileVo Target;
    bool MoveInstant = false;
  };
  // The bids are over: from here to the next deal the table plays by itself. Told with every such move.
  struct TablePlaysByItself : foundation::IBusMessage {
    // How the round stands, or what came of it.
    std::string Text;
  };

  // What the player chooses in the popups.
  struct UserInteractionBiddingContractSelected : foundation::IBusMessage {
    TarotContractType ContractType = TarotContractType::None;
  };
  struct UserInteractionCallKingSelected : foundation::IBusMessage {
    TarotCardVo SelectedCard;
  };
};

}  // namespace tarot
