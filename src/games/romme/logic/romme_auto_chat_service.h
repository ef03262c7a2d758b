#pragma once

#include "games/romme/model/romme_client_model.h"
#include "match/gameplay/auto_chat_service.h"

namespace romme {

// An opponent may greet when the first cards are dealt.
class RommeAutoChatService final : public match::AutoChatService {
 public:
  using AutoChatService::AutoChatService;
  // Cancels the greeting in this match.
  using AutoChatService::Reset;

 private:
  void AddWelcomeMessageListeners() override;
  void OnShowAutoWelcomeMessage() override;
  void OnUnsubscribeWelcomeMessages() override;

  void OnDealingCardsFinished(const RommeCoreGameBusMessages::DealingCardsFinished& message);
  void OnChatMessageReceived(const match::MatchChatMessages::MatchChatMessageReceived& message);

  base::Inject<RommeClientModel> clientModel;
};

}  // namespace romme
