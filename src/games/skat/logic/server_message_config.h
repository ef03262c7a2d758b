#pragma once

#include <cstdint>
#include <span>

#include "base/container.h"
#include "games/skat/logic/announcing_commands.h"
#include "games/skat/logic/play_commands.h"
#include "games/skat/logic/round_commands.h"
#include "match/gameplay/message_mapper.h"

namespace skat {

// Says which command handles which message of the service.
class SkatServerMessageConfig final : public match::IServerMessageConfig {
 public:
  void BindMessageKeys(match::MessageMapper& mapper) override;

 private:
  base::Inject<SkatRoundCommands> roundCommands;
  base::Inject<SkatAnnouncingCommands> announcingCommands;
  base::Inject<SkatPlayCommands> playCommands;
};

// Runs the commands for the messages of a step.
class SkatMessageHandler final {
 public:
  // Ignores an empty message. Throws for one that can't be read.
  void HandleGameServerMessage(std::span<const std::uint8_t> compressedJsonMessage, bool isInstant);

 private:
  base::Inject<match::MessageMapper> messageMapper;
};

}  // namespace skat
