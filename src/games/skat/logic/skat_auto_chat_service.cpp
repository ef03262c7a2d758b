#include "games/skat/logic/skat_auto_chat_service.h"

namespace skat {
namespace {

const std::vector<match::BubbleMessageDefinition> AutoGreetMessages{{"CoreGame.Chat.GoodLuck"},
                                                                    {"CoreGame.Chat.Hello"}};
const match::BubbleMessageDefinition TimerRunningOutMessage{"CoreGame.SpeechBubble.Thinking"};

}  // namespace

void SkatAutoChatService::Initialize() {
  RoundEndMessageProbability = 0;
  GameEndMessageProbability = 0;
  MinAutoChatDelay = 0.01;
  MaxAutoChatDelay = 0.02;
  AutoChatService::Initialize();
}

void SkatAutoChatService::AddWelcomeMessageListeners() {
  messageBus->Subscribe(*this, &SkatAutoChatService::OnWelcome);
  messageBus->Subscribe(*this, &SkatAutoChatService::OnChatMessageReceived);
}

void SkatAutoChatService::AddPersistentMessageListeners() {
  messageBus->Subscribe(*this, &SkatAutoChatService::OnTimerRunningOut);
}

void SkatAutoChatService::OnUnsubscribeWelcomeMessages() {
  messageBus->Unsubscribe(*this, &SkatAutoChatService::OnWelcome);
}

void SkatAutoChatService::OnWelcome(const SkatCoreGameMessages::DealStarted& deal) {
  OnUnsubscribeWelcomeMessages();
  // A newcomer has enough to read, and a player who comes back to the table was greeted before.
  if (!playerProfileService->IsMyFirstGame() && !deal.MoveInstant) StartTimer();
}

void SkatAutoChatService::OnShowAutoWelcomeMessage() {
  Reset();
  Say(GetRandomOpponentPlayerIndex(*model->Local), GetRandomMessage(AutoGreetMessages));
}

void SkatAutoChatService::OnChatMessageReceived(const match::MatchChatMessages::MatchChatMessageReceived&) {
  Reset();
}

void SkatAutoChatService::OnTimerRunningOut(const match::CoreGameMessages::TimerHalftime& message) {
  Say(message.PlayerIndex, TimerRunningOutMessage);
}

}  // namespace skat
