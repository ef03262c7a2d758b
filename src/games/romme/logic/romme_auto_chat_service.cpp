#include "games/romme/logic/romme_auto_chat_service.h"

namespace romme {
namespace {

const std::vector<match::BubbleMessageDefinition> AutoGreetMessages{
    {"CoreGame.Chat.GoodLuck"}, {"CoreGame.Chat.Hello"}, {match::Emoji::Smile, match::MatchChatContext::Emoji}};

}  // namespace

void RommeAutoChatService::AddWelcomeMessageListeners() {
  messageBus->Subscribe(*this, &RommeAutoChatService::OnDealingCardsFinished);
  messageBus->Subscribe(*this, &RommeAutoChatService::OnChatMessageReceived);
}

void RommeAutoChatService::OnUnsubscribeWelcomeMessages() {
  messageBus->Unsubscribe(*this, &RommeAutoChatService::OnDealingCardsFinished);
  messageBus->Unsubscribe(*this, &RommeAutoChatService::OnChatMessageReceived);
}

void RommeAutoChatService::OnDealingCardsFinished(const RommeCoreGameBusMessages::DealingCardsFinished&) {
  messageBus->Unsubscribe(*this, &RommeAutoChatService::OnDealingCardsFinished);
  // A newcomer has enough to read.
  if (!playerProfileService->IsMyFirstGame()) StartTimer();
}

void RommeAutoChatService::OnShowAutoWelcomeMessage() {
  Reset();
  Say(GetRandomOpponentPlayerIndex(*clientModel), GetRandomMessage(AutoGreetMessages));
}

void RommeAutoChatService::OnChatMessageReceived(const match::MatchChatMessages::MatchChatMessageReceived&) {
  Reset();
}

}  // namespace romme
