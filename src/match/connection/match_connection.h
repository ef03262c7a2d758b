#pragma once

#include <deque>
#include <memory>
#include <string>
#include <utility>

#include "backend/appengine/backend_service.h"
#include "base/clock.h"
#include "base/container.h"
#include "base/event.h"
#include "foundation/main_thread_dispatcher.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "interfaces/app_service.h"
#include "interfaces/signalr_instrumentation.h"
#include "match/connection/hub_client.h"
#include "match/connection/match_model.h"
#include "match/gameplay/match_messages.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// What the service says during a match: it accepts its steps in order and hands them on one by one, and tells the
// player when his connection or his own patience is at its end.
class MatchConnection final : public base::Owner {
 public:
  // The record of the match is there.
  base::Event<> MatchReceived;
  // The next step, with MatchModel as it is after it.
  base::Event<const rules::CoreGameStep&> StepConsumed;
  // An agent has taken over for the local player.
  base::Event<> LocalPlayerReplaced;
  // The service can't go on with the match.
  base::Event<> MatchAborted;

  void Initialize();
  // For the next table start.
  void Reset();
  std::string GetHubUrl();
  // To the match of the ticket. Ends when the connection stands.
  base::Task<> ConnectToCoreGameServer();
  // While it is on, the lines that the player picks are sent and shown.
  void StartChat();
  void StopChat();
  // The way to the service is being looked for. The player can start the app anew meanwhile.
  void ShowConnectionPopup();
  void CloseConnectionPopups();
  void Dispose();

 private:
  void Enqueue(const shared::Match& match, const rules::CoreGameStep& step);
  void Consume();
  void OnMatch(const shared::Match& match);
  // With what it says about who is at the table.
  void TakeOver(const shared::Match& match);
  void UpdatePlayerStates();
  void OnPlayerStatusUpdatedMessage(rules::CoreGamePlayerStatus status);
  void OnRoundEnded();
  void AskWhetherHeIsThere();
  void OnChatMessage(const rules::CoreGameChatMessage& chatMessage);
  void OnMatchChatMessageTriggered(const MatchChatMessages::MatchChatMessageTriggered& message);

  void OnReconnected();
  void OnClosed(bool isOwnWish);
  void OpenConnectionPopup(double reconnectSeconds);

  base::Inject<platform::IWebSocketClient> webSocketClient;
  base::Inject<backend::IBackendService> backendService;
  base::Inject<backend::BackendVersionAffinityService> affinityService;
  base::Inject<backend::BackendSettings> backendSettings;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<foundation::IMainThreadDispatcher> mainThreadDispatcher;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<MatchModel> matchModel;
  base::OptionalInject<interfaces::ISignalRInstrumentation> instrumentation;

  // Accepted, but not handed on yet.
  std::deque<std::pair<shared::Match, rules::CoreGameStep>> playerStepsQueue;
  std::unique_ptr<HubClient> hub;
  // The player sees that the connection is.
  bool isLost = false;
  // Until his next turn nobody asks whether he is there: a round has ended, or he has just come back.
  bool questionWaits = false;
  // The table shows what the last round has brought.
  bool isRoundOver = false;
};

}  // namespace match
