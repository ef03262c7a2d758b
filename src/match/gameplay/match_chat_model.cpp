#include "match/gameplay/match_chat_model.h"

#include "match/gameplay/match_messages.h"

namespace match {

MatchChatModel::Lines MatchChatModel::AllOf(std::span<const char* const> keys) {
  Lines lines;
  for (const char* key : keys) lines.emplace_back(key, true);
  return lines;
}

void MatchChatModel::SetChatEnabled(bool newValue) {
  for (auto& [key, isEnabled] : ChatEmojisEnabled) isEnabled = newValue;
  for (auto& [key, isEnabled] : ChatTextsEnabled) isEnabled = newValue;
  ChatEnabled = newValue;
  messageBus->Publish(MatchmakingMessages::MatchChatDataUpdated{});
}

bool MatchChatModel::MaySay(const std::string& key) const {
  for (const Lines* lines : {&ChatEmojisEnabled, &ChatTextsEnabled})
    for (const auto& [line, isEnabled] : *lines)
      if (line == key) return isEnabled;
  return false;
}

}  // namespace match
