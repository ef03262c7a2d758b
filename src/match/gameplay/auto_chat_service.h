#pragma once

#include <string>
#include <vector>

#include "base/container.h"
#include "base/random.h"
#include "base/task.h"
#include "interfaces/player_profile.h"
#include "match/connection/match_model.h"
#include "match/gameplay/client_model.h"
#include "match/gameplay/match_chat_model.h"
#include "match/gameplay/match_messages.h"

namespace match {

struct BubbleMessageDefinition {
  std::string Key;
  // One of MatchChatContext.
  std::string Context = MatchChatContext::Text;
};

// Lets the other players say a line from time to time, so that the table feels inhabited. For each match, chance
// decides on which occasions they speak; each game defines what they say.
class AutoChatService : public base::Owner {
 public:
  explicit AutoChatService(base::Random chance = {}) : random(chance) {}
  virtual ~AutoChatService() = default;

  virtual void Initialize();
  void Dispose();

 protected:
  virtual void AddWelcomeMessageListeners() {}
  virtual void AddRoundEndMessageListeners() {}
  virtual void AddGameEndMessageListeners() {}
  // Called in every match, whatever chance decides.
  virtual void AddPersistentMessageListeners() {}
  virtual void OnShowAutoWelcomeMessage() {}
  virtual void OnUnsubscribeWelcomeMessages() {}

  // The greeting comes after a short delay, unless Reset() is called because somebody else has spoken first.
  void StartTimer();
  void Reset();

  // Only agents: people greet by themselves. -1 if all opponents are human.
  int GetRandomOpponentPlayerIndex(const IClientModel& model);
  const BubbleMessageDefinition& GetRandomMessage(const std::vector<BubbleMessageDefinition>& messages);
  // Looks like chat, but never leaves this device.
  void Say(int playerIndex, const BubbleMessageDefinition& message);

  double WelcomeMessageProbability = 0.7;
  double RoundEndMessageProbability = 0.3;
  double GameEndMessageProbability = 0.7;
  double MinAutoChatDelay = 2;
  double MaxAutoChatDelay = 5;

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<MatchModel> matchModel;

 private:
  base::Random random;
  base::Routine delayedCall;
};

}  // namespace match
