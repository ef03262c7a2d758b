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

// Receives what the service says during a match: hands its steps on one by one and in order, and tells the player when
// his connection is lost or when he has not responded for too long.
class MatchConnection final : public base::Owner {
 public:
  // The record of the match has arrived.
  base::Event<> MatchReceived;
  // The next step. MatchModel is already in the state after it.
  base::Event<const rules::CoreGameStep&> StepConsumed;
  // An agent has taken over for the local player.
  base::Event<> LocalPlayerReplaced;
  // The service can't go on with the match.
  base::Event<> MatchAborted;

  void Initialize();
  // Forgets the last match, before the next one starts.
  void Reset();
  std::string GetHubUrl();
  // Connects to the match of the ticket. Ends when the connection is open.
  base::Task<> ConnectToCoreGameServer();
  // While the chat is on, the lines that the player picks are sent and shown.
  void StartChat();
  void StopChat();
  // Says that the connection is being restored. Meanwhile the player can restart the app.
  void ShowConnectionPopup();
  void CloseConnectionPopups();
  void Dispose();

 private:
  void Enqueue(const shared::Match& match, const rules::CoreGameStep& step);
  void Consume();
  void OnMatch(const shared::Match& match);
  // Makes this the current record, and handles what it says about who is at the table.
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
  // The popup about the lost connection is open.
  bool isLost = false;
  // The player is not asked whether he is there until his next turn: a round has ended, or he has just reconnected.
  bool questionWaits = false;
  // The table shows the result of the last round.
  bool isRoundOver = false;
};

}  // namespace match
