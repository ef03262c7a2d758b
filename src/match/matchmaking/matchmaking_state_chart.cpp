#include "match/matchmaking/matchmaking_state_chart.h"

#include "base/log.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_views.h"
#include "match/matchmaking/matchmaking_popup.h"
#include "match/matchmaking/player_count_popup.h"
#include "shared/config/markets.h"

namespace match {

using interfaces::UiCanvasList;
using shared::TicketDataConstants;
using shared::TicketDataHelper;
using statechart::FsmArgs;
using statechart::FsmCreateArgs;
using statechart::IFsmEditor;

void MatchmakingStateChart::Initialize() {
  base::LogInfo("MatchmakingStateChart Initialized");
  fsm = fsmFactory->Create([this](const FsmCreateArgs& args) {
    CreateEvents(args.Domain);
    AddStates(args.Editor);
  });
  fsm->Start();
}

void MatchmakingStateChart::Dispose() {
  disposeStateChartEvent->Trigger();
  fsm->Stop();
  fsm->Dispose();
}

void MatchmakingStateChart::CreateEvents(statechart::IFsmDomain& domain) {
  disposeStateChartEvent = &domain.CreateEvent("disposeStateChartEvent");
  receivedTicketIdEvent = &domain.CreateEvent("receivedTicketIdEvent");
  ticketIdFailedEvent = &domain.CreateEvent("ticketIdFailedEvent");
  receivedTicketEvent = &domain.CreateEvent("receivedTicketEvent");
  receivedMatchDataEvent = &domain.CreateEvent("receivedMatchDataEvent");
  matchingCanceledEvent = &domain.CreateEvent("matchingCanceledEvent");
  abortGameplayTimeoutEvent = &domain.CreateEvent("abortGameplayTimeoutEvent");
  gameStateChangedEvent = &GameStateChangedEvent(domain);

  connection->MatchReceived.Subscribe(*this, [this] { receivedMatchDataEvent->Trigger(); });
  connection->StepConsumed.Subscribe(*this,
                                     [this](const rules::CoreGameStep& step) { gameStateChangedEvent->Trigger(step); });
  connection->LocalPlayerReplaced.Subscribe(*this, [this] { abortGameplayTimeoutEvent->Trigger(); });
  connection->MatchAborted.Subscribe(*this, [this] { tableExit->LeaveLostMatch().Forget(); });
}

// --- The chart, from the outside in

void MatchmakingStateChart::AddStates(IFsmEditor& editor) {
  auto& coreGame = editor.State("coreGame");
  auto& disposeCoreGame = editor.State("disposeCoreGame");

  editor.Initial().Transition().Target(coreGame);
  AddCoreGameStates(coreGame.Nest());
  coreGame.Event(*disposeStateChartEvent).Target(disposeCoreGame);
  disposeCoreGame.Entry([this] { DisposeMatchmaking(); }).Transition().Target(editor.Final());
}

void MatchmakingStateChart::AddCoreGameStates(IFsmEditor& editor) {
  auto& joinExistingMatch = editor.Choice("joinExistingMatchChoice");
  auto& joinNewGame = editor.State("joinNewGame");
  auto& joinRunningGame = editor.State("joinRunningGame");
  auto& init = editor.State("init");
  auto& createTicket = editor.State("createTicket");

  editor.Initial().Transition().Target(joinExistingMatch);
  joinExistingMatch.Transition()
      .Condition([this] { return !matchMakingInitValues->RunningTicket; })
      .Target(joinNewGame);
  joinExistingMatch.Transition().Target(joinRunningGame);
  joinNewGame.Entry([this] { JoinNewGame(); }).Transition().Target(init);
  joinRunningGame.Entry([this] { JoinRunningGame(); }).Transition().Target(init);
  init.Entry([this] { ClearContextInitValues(); }).Do([this] { return InitUi(); }).Transition().Target(createTicket);
  AddTicketStates(createTicket.Nest());
  createTicket.Transition().Target(editor.Final());
}

void MatchmakingStateChart::AddTicketStates(IFsmEditor& editor) {
  auto& joinExistingMatch = editor.Choice("joinExistingMatchChoice");
  auto& askingForPlayerCountChoice = editor.Choice("askingForPlayerCountChoice");
  auto& askingForPlayerCount = editor.State("askingForPlayerCount");
  auto& creatingTicket = editor.State("creatingTicket");
  auto& receivedTicketId = editor.State("receivedTicketId");
  auto& listeningTicket = editor.State("listeningTicket");
  auto& cancelMatchmaking = editor.State("cancelMatchmaking");
  auto& cancelChoice = editor.Choice("cancelChoice");
  auto& searchFailed = editor.State("searchFailed");
  auto& backToLobby = editor.State("backToLobby");

  editor.Initial().Transition().Target(joinExistingMatch);
  joinExistingMatch.Transition().Condition([this] { return !subscribeToTicketId.empty(); }).Target(listeningTicket);
  joinExistingMatch.Transition().Target(askingForPlayerCountChoice);
  askingForPlayerCountChoice.Transition()
      .Condition(
          [this] { return featureFlagsService->IsOn(shared::DebugFeatureFlags::HumanPlayerCountDebugPopupEnabled); })
      .Target(askingForPlayerCount);
  askingForPlayerCountChoice.Transition().Target(creatingTicket);
  askingForPlayerCount.Do([this] { return OpenPlayerCountPopup(); }).Transition().Target(creatingTicket);

  creatingTicket.Do([this] { return CreateTicketAsync(); });
  creatingTicket.Event(*receivedTicketIdEvent).Target(receivedTicketId);
  creatingTicket.Event(*ticketIdFailedEvent).Target(searchFailed);
  receivedTicketId.Entry([this](const FsmArgs& args) { subscribeToTicketId = args.Data<std::string>(); })
      .Transition()
      .Target(listeningTicket);

  AddSearchStates(listeningTicket.Nest(), cancelMatchmaking, searchFailed);
  listeningTicket.Event(*matchingCanceledEvent).Target(cancelMatchmaking);
  listeningTicket.Exit([this] {
    ticketListener.StopListen();
    connection->StopChat();
    messageBus->Unsubscribe(*this, &MatchmakingStateChart::OnCancelMatchmaking);
  });
  listeningTicket.Transition().Target(editor.Final());

  // If a match was found meanwhile, it is too late to cancel: the player goes on to the table.
  cancelMatchmaking.Do([this] { return CancelTicketAsync(); }).Transition().Target(cancelChoice);
  cancelChoice.Transition().Condition([this] { return isGameStillRunning; }).Target(listeningTicket);
  cancelChoice.Transition().Target(backToLobby);
  searchFailed.Do([this] { return SettleFailedSearch(); }).Transition().Target(backToLobby);
  backToLobby.Do([this] { return tableExit->SwitchToLobby("Cancel Matchmaking"); });
}

void MatchmakingStateChart::AddSearchStates(IFsmEditor& editor, statechart::IFsmVertexEditor& cancelMatchmaking,
                                            statechart::IFsmVertexEditor& searchFailed) {
  auto& listeningTicketInner = editor.State("listeningTicketInner");
  auto& validateMatchingEntry = editor.Choice("validateMatchingEntry");
  auto& seatLost = editor.State("seatLost");
  auto& matchSignalR = editor.State("matchSignalR");

  editor.Initial()
      .Transition()
      .Effect([this] {
        SubscribeToTicket();
        connection->StartChat();
      })
      .Target(listeningTicketInner);
  listeningTicketInner.Do([this] { return WatchService(); }).Exit([this] { connection->CloseConnectionPopups(); });
  listeningTicketInner.Event(*receivedTicketEvent).Target(validateMatchingEntry);
  validateMatchingEntry.Transition().Condition([this] { return cancelMatchmakingRequested; }).Target(cancelMatchmaking);
  validateMatchingEntry.Transition().Condition([this] { return IsSeatLost(); }).Target(seatLost);
  validateMatchingEntry.Transition()
      .Condition([this] { return !matchModel->Ticket.Assignment.MatchId.empty(); })
      .Effect([this] { messageBus->PublishOnMainThread(MatchmakingMessages::MatchAssignedToTicket{}); })
      .Target(matchSignalR);
  validateMatchingEntry.Transition().Condition([this] { return IsTicketLost(); }).Target(searchFailed);
  validateMatchingEntry.Transition().Target(listeningTicketInner);

  // The lobby tells him what happened.
  seatLost.Do([this] { return tableExit->LeaveLostMatch(); });
  matchSignalR.Entry([this] {
    messageBus->Unsubscribe(*this, &MatchmakingStateChart::OnCancelMatchmaking);
    ticketListener.StopListen();
  });
  AddMatchStates(matchSignalR.Nest());
  matchSignalR.Transition().Target(editor.Final());
}

void MatchmakingStateChart::AddMatchStates(IFsmEditor& editor) {
  auto& enterListeningMatch = editor.State("enterListeningMatch");
  auto& bothWays = editor.Fork("bothWays");
  auto& connectingToServer = editor.State("connectingToServer");
  auto& handlingMatchStart = editor.State("handlingMatchStart");
  auto& loadCardAssets = editor.State("loadCardAssets");
  auto& bothDone = editor.Join("bothDone");
  auto& playing = editor.State("playing");
  auto& handlingMatchOver = editor.State("handlingMatchOver");
  auto& disconnectingAbort = editor.State("disconnectingAbort");
  auto& gameAbortTimeout = editor.State("gameAbortTimeout");
  auto& disconnecting = editor.State("disconnecting");
  auto& switchToMetaGameEvent = mainState->SwitchToMetaGameEvent();
  auto& done = editor.Final();

  editor.Initial().Transition().Target(enterListeningMatch);
  enterListeningMatch.Transition().Target(bothWays);
  bothWays.Transition().Target(connectingToServer);
  bothWays.Transition().Target(loadCardAssets);

  connectingToServer.Do([this] { return connection->ConnectToCoreGameServer(); });
  connectingToServer.Event(*receivedMatchDataEvent).Target(handlingMatchStart);
  connectingToServer.Event(switchToMetaGameEvent).Target(disconnecting);
  handlingMatchStart.Do([this] { return DownloadHumanPublicProfiles(); }).Exit([this] {
    PublishMatchDataLoadedMessage();
  });
  handlingMatchStart.Transition().Target(bothDone);
  loadCardAssets.Do([this] { return LoadCardAssets(); }).Transition().Target(bothDone);
  bothDone.Transition().Target(playing);

  gameplayStateChart->SetupStateChart(playing.SubFsm());
  playing.Event(switchToMetaGameEvent).Target(disconnecting);
  playing.Event(*abortGameplayTimeoutEvent).Target(disconnectingAbort);
  playing.Transition().Target(handlingMatchOver);

  handlingMatchOver.Exit([this] { HandleMatchOver().Forget(); }).Transition().Target(done);
  disconnectingAbort.Do([this] { return matchModel->CloseConnection(); }).Transition().Target(gameAbortTimeout);
  // Only the player's choice leads out of this state.
  gameAbortTimeout.Do([this](const std::shared_ptr<statechart::IFsmDoActivity>&) { tableExit->OpenKickedOutPopup(); });
  disconnecting.Do([this] { return matchModel->CloseConnection(); }).Transition().Target(done);
}

// --- What the states do

void MatchmakingStateChart::JoinNewGame() {
  connection->Reset();
  subscribeToTicketId.clear();
  matchModel->CreateTicketData = matchMakingInitValues->CreateTicketData.value();
}

void MatchmakingStateChart::JoinRunningGame() {
  connection->Reset();
  subscribeToTicketId = matchMakingInitValues->RunningTicket->Id;
  matchModel->CreateTicketData = matchMakingInitValues->RunningTicket->TicketData;
  // For a new match, the log has the request.
  base::Log(base::LogLevel::Info, matchModel->CreateTicketData.ToText());
}

void MatchmakingStateChart::ClearContextInitValues() {
  cancelMatchmakingRequested = false;
  *matchMakingInitValues = {};
  messageBus->Subscribe(*this, &MatchmakingStateChart::OnCancelMatchmaking);
}

base::Routine MatchmakingStateChart::InitUi() {
  const auto& options = matchModel->CreateTicketData.Data;
  if (TicketDataHelper::GetTicketDataString(options, TicketDataConstants::StartedFromKey, "") !=
      shared::StartedFromValue::Rematch) {
    fadeTransitionService->StartTransition();
    co_await base::RealSeconds(fadeTransitionService->GetTransitionLengthInMs() / 1000.0);
  }
  const bool isCancelAllowed =
      TicketDataHelper::GetTicketDataBool(options, TicketDataConstants::AbortMatchingAllowedKey, true);
  co_await uiSystem->OpenAsync(
      uiCatalog->MatchmakingPopup, UiCanvasList::ForegroundScreens,
      MatchmakingPopupUiData{{}, matchModel->CreateTicketData, subscribeToTicketId.empty() && isCancelAllowed});

  uiSystem->CloseAllExceptLayers(
      {&UiCanvasList::Screens, &UiCanvasList::ForegroundScreens, &UiCanvasList::Transitions});
  uiSystem->CloseAllByLayerExcept(UiCanvasList::Screens, {&uiCatalog->CoreGameScreen});
  uiSystem->CloseAllByLayerExcept(UiCanvasList::ForegroundScreens, {&uiCatalog->MatchmakingPopup});
  co_await uiSystem->OpenAsync(uiCatalog->CoreGameScreen, UiCanvasList::Screens,
                               CoreGameScreenUiData{{}, matchModel->shared_from_this()});
  co_await uiSystem->OpenAsync(uiCatalog->BlimpScreen, UiCanvasList::Blimps);
  co_await uiSystem->OpenAsync(uiCatalog->FlyingRewardsScreen, UiCanvasList::Rewards);
  // A popup that is still loading can't be closed, so these are loaded before anybody needs them.
  for (const auto* view :
       {&uiCatalog->CoreGameConnectionPopup, &uiCatalog->CoreGameInactivePopup, &uiCatalog->CoreGameKickedOutPopup}) {
    uiSystem->Preload(*view, UiCanvasList::ForegroundScreens);
  }
}

base::Task<> MatchmakingStateChart::OpenPlayerCountPopup() {
  using Answer = DEBUG_PlayerCountPopupUiData::Data;
  auto& options = matchModel->CreateTicketData.Data;
  const auto answer = std::make_shared<base::TaskSource<Answer>>();
  uiSystem->Open(
      uiCatalog->DEBUG_PlayerCountPopup, UiCanvasList::ForegroundPopups,
      DEBUG_PlayerCountPopupUiData{
          .MaxPlayers = TicketDataHelper::GetTicketDataInt(options, TicketDataConstants::NumberOfPlayersKey, 1),
          .TicketDataCallback = [answer](const Answer& data) { answer->TrySetResult(data); }});
  const Answer data = co_await answer->GetTask();
  options[TicketDataConstants::NumberOfHumanPlayersKey] = std::to_string(data.HumanPlayerCount);
  // In a rematch these still hold the choices for the previous match.
  options.erase(TicketDataConstants::RandomSeedKey);
  options.erase(TicketDataConstants::FakeCardSetKey);
  if (data.RandomSeed) options[TicketDataConstants::RandomSeedKey] = std::to_string(*data.RandomSeed);
  if (!data.FakeCardSet.empty()) options[TicketDataConstants::FakeCardSetKey] = data.FakeCardSet;
}

void MatchmakingStateChart::DisposeMatchmaking() {
  base::LogInfo("DisposeMatchmaking");
  messageBus->UnsubscribeAll(*this);
  ticketListener.StopListen();
  connection->StopChat();
}

}  // namespace match
