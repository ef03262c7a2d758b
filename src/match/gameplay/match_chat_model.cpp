#include "match/gameplay/match_chat_model.h"

#include "match/gameplay/match_messages.h"

namespace match {

void MatchChatModel::SetChatEnabled(bool newValue) {
  for (auto& [key, isEnabled] : ChatEmojisEnabled) isEnabled = newValue;
  for (auto& [key, isEnabled] : ChatTextsEnabled) isEnabled = newValue;
  ChatEnabled = newValue;
  messageBus->Publish(MatchmakingMessages::MatchChatDataUpdated{});
}

}  // namespace match
