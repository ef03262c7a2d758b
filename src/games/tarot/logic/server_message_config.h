#pragma once

#include "games/tarot/logic/bidding_commands.h"
#include "games/tarot/logic/play_commands.h"
#include "games/tarot/logic/round_commands.h"
#include "match/gameplay/message_handler.h"

namespace tarot {

// Maps each message of the service to its handler.
class TarotServerMessageConfig final : public match::IServerMessageConfig {
 public:
  void BindMessageKeys(match::MessageMapper& mapper) override;

 private:
  template <class Value, class Commands>
  void Bind(match::MessageMapper& mapper, const char* key, Commands& commands);

  base::Inject<TarotRoundCommands> roundCommands;
  base::Inject<TarotBiddingCommands> biddingCommands;
  base::Inject<TarotPlayCommands> playCommands;
};

// Tarot has no latency indicator: the player's turn ends without waiting for an answer.
class TarotLatencyIndicationMessageKeyProvider final : public match::BaseLatencyIndicationMessageKeyProvider {
  std::vector<std::string> ProvideMessageKeys() const override { return {}; }
};

}  // namespace tarot
