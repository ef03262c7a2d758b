#include "match/gameplay/message_handler.h"

#include "base/collections.h"
#include "base/log.h"
#include "match/gameplay/match_messages.h"

namespace match {

using Latency = CoreGameMessages::LatencyIndicatorMessage;

bool BaseLatencyIndicationMessageKeyProvider::IsLatencyIndicationMessageKey(const std::string& messageKey) const {
  return base::Contains(ProvideMessageKeys(), messageKey);
}

void MessageHandler::HandleGameServerMessage(std::string_view jsonMessage, bool isInstant) {
  if (jsonMessage.empty()) return;
  try {
    if (!messageMapper->Execute(jsonMessage, *jsonSerializerSettings, isInstant)) return;
  } catch (const base::JsonError&) {
    base::LogException(std::current_exception(), "A message of the match");
    throw;
  }
  messageBus->Publish(Latency{{}, Latency::LatencyIndicatorType::Cancel});
}

void MessageHandler::SendClientMessage(std::string key, std::shared_ptr<rules::IClientMessageValue> value,
                                       int previousStepIndex) {
  const rules::ClientMessage message{key, std::move(value)};
  matchModel->SendGamePlayerMessage(
      {.PreviousStepIndex = previousStepIndex,
       .Actions = rules::ByteLists{rules::EncodeMessage(message, *jsonSerializerSettings)}});
  if (latencyIndicationMessageKeyProvider->IsLatencyIndicationMessageKey(key)) {
    messageBus->Publish(Latency{{}, Latency::LatencyIndicatorType::Start});
  }
}

}  // namespace match
