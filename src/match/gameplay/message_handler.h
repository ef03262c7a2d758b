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

// Tells for which of his messages the player waits for an answer; each game lists its own.
class BaseLatencyIndicationMessageKeyProvider {
 public:
  virtual ~BaseLatencyIndicationMessageKeyProvider() = default;
  bool IsLatencyIndicationMessageKey(const std::string& messageKey) const;

 protected:
  virtual std::vector<std::string> ProvideMessageKeys() const = 0;
};

// Reads and writes the keyed messages of a match, in the JSON that the game has bound for it.
class MessageHandler final {
 public:
  // Empty text says nothing.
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
