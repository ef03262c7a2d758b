#pragma once

#include "games/skat/model/skat_core_game_messages.h"
#include "match/gameplay/auto_chat_service.h"

namespace skat {

// An opponent greets when the first cards are dealt, and a player who takes a while says that he is thinking.
class SkatAutoChatService final : public match::AutoChatService {
 public:
  using AutoChatService::AutoChatService;
  void Initialize() override;

 private:
  void AddWelcomeMessageListeners() override;
  void AddPersistentMessageListeners() override;
  void OnShowAutoWelcomeMessage() override;
  void OnUnsubscribeWelcomeMessages() override;

  void OnWelcome(const SkatCoreGameMessages::DealStarted& message);
  void OnChatMessageReceived(const match::MatchChatMessages::MatchChatMessageReceived& message);
  void OnTimerRunningOut(const match::CoreGameMessages::TimerHalftime& message);

  base::Inject<SkatCoreGameModel> model;
};

}  // namespace skat
