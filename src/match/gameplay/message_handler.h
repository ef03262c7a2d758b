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

// Tells for which of his messages the player waits for an answer.
class ILatencyIndicationMessageKeyProvider {
 public:
  virtual ~ILatencyIndicationMessageKeyProvider() = default;
  virtual bool IsLatencyIndicationMessageKey(const std::string& messageKey) const = 0;
};

// For games that have a list of them.
class BaseLatencyIndicationMessageKeyProvider : public ILatencyIndicationMessageKeyProvider {
 public:
  bool IsLatencyIndicationMessageKey(const std::string& messageKey) const final;

 protected:
  virtual std::vector<std::string> ProvideMessageKeys() const = 0;
};

// Reads and writes the keyed messages of a match, in the JSON that the game has bound for it.
class IMessageHandler {
 public:
  virtual ~IMessageHandler() = default;
  // Empty text says nothing.
  virtual void HandleGameServerMessage(std::string_view jsonMessage, bool isInstant) = 0;
  // The index is that of the last step that the player had seen.
  virtual void SendClientMessage(std::string key, std::shared_ptr<rules::IClientMessageValue> value,
                                 int previousStepIndex) = 0;
};

class MessageHandler final : public IMessageHandler {
 public:
  void HandleGameServerMessage(std::string_view jsonMessage, bool isInstant) override;
  void SendClientMessage(std::string key, std::shared_ptr<rules::IClientMessageValue> value,
                         int previousStepIndex) override;

 private:
  base::Inject<MessageMapper> messageMapper;
  base::Inject<MatchModel> matchModel;
  base::Inject<base::JsonProfile> jsonSerializerSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<ILatencyIndicationMessageKeyProvider> latencyIndicationMessageKeyProvider;
};

}  // namespace match
