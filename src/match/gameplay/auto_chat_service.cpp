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
  const shared::Match& match = matchModel->Match;
  std::vector<int> agents;
  for (int player = 0; player < model.NumberOfPlayers; ++player) agents.push_back(player);
  std::erase(agents, model.LocalPlayerIndex);
  for (const std::string& userId : match.HumanIds) std::erase(agents, match.GetPlayerIndex(userId));
  return agents.empty() ? -1 : agents[static_cast<std::size_t>(random.Next(static_cast<int>(agents.size())))];
}

const BubbleMessageDefinition& AutoChatService::GetRandomMessage(const std::vector<BubbleMessageDefinition>& messages) {
  return messages.at(static_cast<std::size_t>(random.Next(static_cast<int>(messages.size()))));
}

void AutoChatService::Say(int playerIndex, const BubbleMessageDefinition& message) {
  messageBus->Publish(MatchChatMessages::MatchChatMessageReceived{
      .PlayerIndex = playerIndex, .Context = message.Context, .Key = message.Key});
}

}  // namespace match
