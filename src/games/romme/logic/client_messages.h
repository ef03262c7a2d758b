#pragma once

#include "match/gameplay/message_handler.h"
#include "rules/romme/messages.h"

namespace romme {

// Turns the player's moves into messages to the service.
struct RommeClientMessageHelper {
  using Value = std::shared_ptr<rules::IClientMessageValue>;

  static Value DrawCard(std::string pilesHashCode, DrawCardAction action);
  static Value DiscardCard(std::string pilesHashCode, const RommeCardVo& card, const RommePileVo& target,
                           int meldsInHand);
  static Value CreateMeld(std::string pilesHashCode, int meldIndex, RommeCards cards);
  static Value ExtendMeld(std::string pilesHashCode, const MoveCardAction& action);
};

// The moves after which the player waits for an answer.
class RommeLatencyIndicationMessageKeyProvider final : public match::BaseLatencyIndicationMessageKeyProvider {
  std::vector<std::string> ProvideMessageKeys() const override {
    return {ClientMessageKey::DrawCard, ClientMessageKey::DiscardCard, ClientMessageKey::CreateMeld,
            ClientMessageKey::ExtendMeld, ClientMessageKey::RevokeBoard};
  }
};

}  // namespace romme
