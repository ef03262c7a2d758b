#include "match/gameplay/auto_chat_service.h"

namespace match {

void AutoChatService::Initialize() {
  if (random.NextDouble() < WelcomeMessageProbability) AddWelcomeMessageListeners();
  if (random.NextDouble() < RoundEndMessageProbability) AddRoundEndMessageListeners();
  if (random.NextDouble() < GameEndMessageProbability) AddGameEndMessageListeners();
  AddPersistentMessageListeners();
}

void AutoChatService::Dispose() {
  messageBus->UnsubscribeAll(*this);
}

void AutoChatService::StartTimer() {
  const double delay = MinAutoChatDelay + random.NextDouble() * (MaxAutoChatDelay - MinAutoChatDelay);
  delayedCall = base::CallAfter(*this, delay, [this] { OnShowAutoWelcomeMessage(); });
}

void AutoChatService::Reset() {
  OnUnsubscribeWelcomeMessages();
  delayedCall.Stop();
}

int AutoChatService::GetRandomOpponentPlayerIndex(const IClientModel& model) {
  std::vector<int> opponents;
  for (int player = 0; player < model.NumberOfPlayers; ++player) {
    if (player != model.LocalPlayerIndex) opponents.push_back(player);
  }
  return opponents.at(static_cast<std::size_t>(random.Next(static_cast<int>(opponents.size()))));
}

const BubbleMessageDefinition& AutoChatService::GetRandomMessage(const std::vector<BubbleMessageDefinition>& messages) {
  return messages.at(static_cast<std::size_t>(random.Next(static_cast<int>(messages.size()))));
}

void AutoChatService::Say(int playerIndex, const BubbleMessageDefinition& message) {
  messageBus->PublishOnMainThread(MatchChatMessages::MatchChatMessageReceived{
      .PlayerIndex = playerIndex, .Context = message.Context, .Key = message.Key});
}

}  // namespace match
