#include "match/connection/match_connection.h"

#include "base/log.h"
#include "base/text.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/connection/popups.h"

namespace match {

using interfaces::UiCanvasList;
using rules::CoreGamePlayerStatus;
using Hub = rules::ICoreGameClient;

namespace {

constexpr base::Duration OldestChatLine = std::chrono::seconds{10};

}  // namespace

void MatchConnection::Initialize() {
  messageBus->Subscribe<CoreGameMessages::RoundEnded>(*this, [this](const auto&) { OnRoundEnded(); });
}

void MatchConnection::Reset() {
  questionWaits = isLost = isRoundOver = false;
  playerStepsQueue.clear();
  serverClock->LeaveTable();
  matchModel->IsReadyToStart = false;
  matchModel->LatestStepIndexConsumed = -1;
  matchModel->LastLocalCoreGamePlayerStatus = CoreGamePlayerStatus::Unknown;
}

std::string MatchConnection::GetHubUrl() {
  const std::string service = affinityService->GetFullServiceName(backendSettings->CoreGameInfo,
                                                                  base::NoneIfEmpty(matchModel->Ticket.BackendVersion));
  return shared::RouteTemplate{firebaseSettings->AppEngineRouteTemplate}
      .Draft()
      .Populate(shared::Resources::RouteServiceName, service)
      .Populate(shared::Resources::RouteUrlRequest, rules::CoreGameConstants::HubUrl)
      .Create();
}

base::Task<> MatchConnection::ConnectToCoreGameServer() {
  const auto getHeaders = [this] {
    return backendService->GetHttpRequestHeaders(matchModel->Ticket.Assignment.MatchId);
  };
  hub = std::make_unique<HubClient>(*webSocketClient, GetHubUrl(), getHeaders,
                                    HubEvents{.OnError =
                                                  [this](const std::string& message) {
                                                    base::LogError("Hub Error: <color=red>{}</color>", message);
                                                    if (instrumentation) instrumentation->RecordError(message);
                                                  },
                                              .OnReconnecting = [this] { ShowConnectionPopup(); },
                                              .OnReconnected = [this] { OnReconnected(); },
                                              .OnClosed = [this](bool isOwnWish) { OnClosed(isOwnWish); }});
  hub->On<std::string>(Hub::AbortMatch, [this](const std::string&) { MatchAborted.Raise(); });
  hub->On<shared::Match>(Hub::ReceiveMatch, [this](const shared::Match& match) { OnMatch(match); });
  hub->On<shared::Match, rules::CoreGameStep>(
      Hub::ReceiveAgentStep,
      [this](const shared::Match& match, const rules::CoreGameStep& step) { Enqueue(match, step); });
  hub->On<rules::CoreGameChatMessage>(
      Hub::ReceiveChatMessage, [this](const rules::CoreGameChatMessage& chatMessage) { OnChatMessage(chatMessage); });
  // The match's record can arrive before Connect() has ended, and the answer to it needs the connection.
  matchModel->HubConnection = hub.get();
  co_await hub->Connect();
}

void MatchConnection::Dispose() {
  if (hub) hub->Close().Forget();
  matchModel->HubConnection = nullptr;
  serverClock->LeaveTable();
}

// --- Steps

void MatchConnection::Enqueue(const shared::Match& match, const rules::CoreGameStep& step) {
  if (matchModel->Match.Id != match.Id) {
    return base::LogWarning("Received a message that was not for this match, ignoring it.");
  }
  if (step.Index != matchModel->LatestStepIndexConsumed + 1) {
    return base::LogWarning("Received a step that was not the next one, ignoring it.");
  }
  matchModel->LatestStepIndexConsumed = step.Index;
  // The time stamp of a step that is sent again is long past.
  if (!step.MoveInstant) serverClock->FollowTable(step.TimeStamp);
  playerStepsQueue.emplace_back(match, step);
  matchModel->AcknowledgeStep(step.Index);
  mainThreadDispatcher->Post(*this, [this] { Consume(); }, true);
}

void MatchConnection::Consume() {
  // A new table start may have emptied the queue.
  if (playerStepsQueue.empty()) return base::LogError("Could not dequeue player step");
  const auto [match, step] = std::move(playerStepsQueue.front());
  playerStepsQueue.pop_front();
  isRoundOver = false;
  TakeOver(match);
  const bool isHisTurn = step.NextPlayerIndex == step.TargetPlayerIndex && !step.MoveInstant;
  if (isHisTurn && std::exchange(questionWaits, false)) AskWhetherHeIsThere();
  StepConsumed.Raise(step);
}

void MatchConnection::OnMatch(const shared::Match& match) {
  if (!matchModel->IsReadyToStart) {
    // Lets errors further down in the log be traced to the match.
    base::LogInfo("match_id: {}", match.Id);
    matchModel->Match = match;
    return MatchReceived.Raise();
  }
  // Somebody has left or come back. Steps that arrived earlier come first.
  mainThreadDispatcher->Post(*this, [this, match] { TakeOver(match); }, true);
}

void MatchConnection::TakeOver(const shared::Match& match) {
  matchModel->Match = match;
  const auto status = match.GameStatus.PlayerStatus.find(firebaseService->GetCurrentUserId());
  OnPlayerStatusUpdatedMessage(status == match.GameStatus.PlayerStatus.end()
                                   ? CoreGamePlayerStatus::Unknown
                                   : static_cast<CoreGamePlayerStatus>(status->second));
  UpdatePlayerStates();
}

void MatchConnection::UpdatePlayerStates() {
  for (const auto& [userId, status] : matchModel->Match.GameStatus.PlayerStatus) {
    messageBus->Publish(CoreGameMessages::RefreshPlayerStatus{
        {}, matchModel->Match.GetPlayerIndex(userId), static_cast<CoreGamePlayerStatus>(status)});
  }
}

void MatchConnection::OnPlayerStatusUpdatedMessage(CoreGamePlayerStatus status) {
  if (status == matchModel->LastLocalCoreGamePlayerStatus) return;
  matchModel->LastLocalCoreGamePlayerStatus = status;
  if (status == CoreGamePlayerStatus::HumanReplacedByAgent) {
    LocalPlayerReplaced.Raise();
  } else if (status == CoreGamePlayerStatus::HumanUnresponsive) {
    AskWhetherHeIsThere();
  } else if (status == CoreGamePlayerStatus::HumanActive) {
    uiSystem->Close(uiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens);
  }
}

// Even a player who didn't respond gets to see the result.
void MatchConnection::OnRoundEnded() {
  questionWaits = isRoundOver = true;
  uiSystem->Close(uiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens);
}

void MatchConnection::AskWhetherHeIsThere() {
  // His answer could not be sent.
  if (isLost) return;
  if (questionWaits || matchModel->LastLocalCoreGamePlayerStatus != CoreGamePlayerStatus::HumanUnresponsive) return;
  const auto isBack = [model = matchModel->shared_from_this()] {
    model->SendGamePlayerMessage({.MessageType = rules::CoreGamePlayerMessageType::IndicateActivity});
  };
  uiSystem->Open(uiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens,
                 CoreGameInactivePopupUiData{.PressedContinueAction = isBack, .Ticket = matchModel->Ticket});
}

// --- The connection itself

void MatchConnection::ShowConnectionPopup() {
  CloseConnectionPopups();
  OpenConnectionPopup(base::ToSeconds(rules::CoreGameConstants::Client::ConnectTimeout));
}

void MatchConnection::OnReconnected() {
  // The popup that asks the player has been closed, so his next status counts as new even if it is the same. But he is
  // asked only in his next turn: this one may have passed.
  matchModel->LastLocalCoreGamePlayerStatus = CoreGamePlayerStatus::Unknown;
  questionWaits = true;
  // The machine that runs the table may have been paused meanwhile, and its clock with it.
  serverClock->LeaveTable();
  // Steps that arrive before the table is built would be lost.
  if (matchModel->IsReadyToStart) matchModel->SendReadyToStart();
  CloseConnectionPopups();
}

void MatchConnection::OnClosed(bool isOwnWish) {
  matchModel->HubConnection = nullptr;
  const bool isDecided = matchModel->Match.GameStatus.GameOver;
  // While the table plays out a decided match, the popup stays: only a restart of the app leads to the result.
  if (isOwnWish || (isDecided && !isRoundOver)) return;
  CloseConnectionPopups();
  // A player who is already looking at the result needs no connection.
  if (!isDecided) OpenConnectionPopup(0);
}

void MatchConnection::OpenConnectionPopup(double reconnectSeconds) {
  isLost = true;
  uiSystem->Open(uiCatalog->CoreGameConnectionPopup, UiCanvasList::ForegroundScreens,
                 CoreGameConnectionPopupUiData{.PressedReloadAction = [app = &*appService] { app->ReloadApp(); },
                                               .ReconnectTimeout = static_cast<float>(reconnectSeconds)});
}

void MatchConnection::CloseConnectionPopups() {
  isLost = false;
  uiSystem->Close(uiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens);
  uiSystem->Close(uiCatalog->CoreGameConnectionPopup, UiCanvasList::ForegroundScreens);
}

// --- Chat

void MatchConnection::StartChat() {
  messageBus->Subscribe(*this, &MatchConnection::OnMatchChatMessageTriggered);
}

void MatchConnection::StopChat() {
  messageBus->Unsubscribe(*this, &MatchConnection::OnMatchChatMessageTriggered);
}

void MatchConnection::OnChatMessage(const rules::CoreGameChatMessage& chatMessage) {
  const base::Duration age = serverClock->UtcServer() - chatMessage.TimeStamp;
  if (std::chrono::abs(age) > OldestChatLine) return;
  messageBus->PublishOnMainThread(
      MatchChatMessages::MatchChatMessageReceived{.PlayerIndex = matchModel->Match.GetPlayerIndex(chatMessage.PlayerId),
                                                  .Context = chatMessage.Context,
                                                  .Key = chatMessage.Key});
}

void MatchConnection::OnMatchChatMessageTriggered(const MatchChatMessages::MatchChatMessageTriggered& message) {
  matchModel->SendChatMessage(message.Context, message.Key);
  // The others hear it from the service.
  messageBus->PublishOnMainThread(MatchChatMessages::MatchChatMessageReceived{
      .PlayerIndex = matchModel->Match.GetPlayerIndex(firebaseService->GetCurrentUserId()),
      .Context = message.Context,
      .Key = message.Key});
}

}  // namespace match
