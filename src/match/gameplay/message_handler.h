#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/container.h"
#include "foundation/message_bus.h"
#include "match/connection/match_model.h"
#include "match/gameplay/message_mapper.h"

namespace match {

// Knows which of the player's messages start the latency indicator. Each game lists its own.
class BaseLatencyIndicationMessageKeyProvider {
 public:
  virtual ~BaseLatencyIndicationMessageKeyProvider() = default;
  bool IsLatencyIndicationMessageKey(const std::string& messageKey) const;

 protected:
  virtual std::vector<std::string> ProvideMessageKeys() const = 0;
};

// Reads and writes the keyed messages of a match, with the JsonProfile that the game has bound.
class MessageHandler final {
 public:
  // Ignores an empty text.
  void HandleGameServerMessage(std::string_view jsonMessage, bool isInstant);
  // The index is that of the last step that the player had seen.
  void SendClientMessage(std::string key, std::shared_ptr<rules::IClientMessageValue> value, int previousStepIndex);

 private:
  base::Inject<MessageMapper> messageMapper;
  base::Inject<MatchModel> matchModel;
  base::Inject<base::JsonProfile> jsonSerializerSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<BaseLatencyIndicationMessageKeyProvider> latencyIndicationMessageKeyProvider;
};

}  // namespace match
