#pragma once

#include <string>
#include <vector>

#include "foundation/message_bus.h"
#include "rules/tarot/cards.h"

namespace tarot {

// One card of a deal.
struct DealCardInfoVo {
  TarotCardVo CardVo;
  // Hands are counted from this player, who has hand 0.
  TarotPileVo TargetPileVo;
};

// Messages between the parts of a match of Tarot.
struct TarotCoreGameBusMessages {
  struct DealCards : foundation::IBusMessage {
    // In the order in which they are dealt.
    std::vector<DealCardInfoVo> DealCardInfoList;
    bool MoveInstant = false;
  };
  // Completes the deal: all cards are needed now.
  struct FinishDealing : foundation::IBusMessage {};
  // The dog is turned over. When all have seen it, it goes to the taker's hand.
  struct TakeDog : foundation::IBusMessage {
    TarotCards Cards;
    TarotPileVo Hand;
    bool MoveInstant = false;
  };
  // Cards that are already there stay as they are.
  struct MoveCards : foundation::IBusMessage {
    TarotCards Cards;
    TarotPileVo Target;
    bool MoveInstant = false;
  };
  // The bids are over: from here to the next deal the table plays by itself. Published with every such move.
  struct TablePlaysByItself : foundation::IBusMessage {
    // How the round stands, or how it has ended.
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
