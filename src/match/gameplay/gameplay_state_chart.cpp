#include "match/gameplay/gameplay_state_chart.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_messages.h"

namespace match {

using interfaces::UiCanvasList;
using rules::CoreGamePlayerMessageType;
using statechart::FsmArgs;

namespace {

constexpr float MusicBlend = 2;
constexpr int StickerPackRevealEndSeconds = 160;

}  // namespace

void GameplayStateChart::SetupStateChart(const statechart::FsmCreateArgs& args) {
  gameOverEvent = &args.Domain.CreateEvent("GameOverEvent");
  gameStateChangedEvent = &GameStateChangedEvent(args.Domain);
  userInputEvent = &args.Domain.CreateEvent("userInputEvent");
  userMessageEvent = &args.Domain.CreateEvent("userMessageEvent");
  abortGameplayTimeoutEvent = &args.Domain.CreateEvent("abortGameplayTimeoutEvent");

  auto& editor = args.Editor;
  auto& loadingGameData = editor.State("loadingGameData");
  auto& gameplay = editor.State("gameplay");
  auto& gameOver = editor.State("gameOver");
  auto& gameAbortTimeout = editor.State("gameAbortTimeout");

  editor.Initial().Transition().Target(loadingGameData);
  loadingGameData.Exit([this] {
    messageBus->PublishOnMainThread(CoreGameMessages::GameDataLoaded{{}, matchModel->shared_from_this()});
  });
  loadingGameData.Transition().Target(gameplay);

  gameplay.Entry([this] { GameplayEntry(); });
  HandleGamePlay(gameplay.Nest());
  gameplay.Exit([this] { GameplayExit(); });
  gameplay.Event(*abortGameplayTimeoutEvent).Target(gameAbortTimeout);
  gameplay.Transition().Target(gameOver);
  gameOver.Transition().Target(editor.Final());
  gameAbortTimeout.Do([this](const std::shared_ptr<statechart::IFsmDoActivity>&) { tableExit->OpenKickedOutPopup(); });
}

void GameplayStateChart::HandleGamePlay(statechart::IFsmEditor& editor) {
  auto& waitingForSteps = editor.State("waitingForSteps");
  auto& applyingNewStep = editor.State("applyingNewStep");
  auto& isGameOverChoice = editor.Choice("isGameOverChoice");
  auto& disconnecting = editor.State("disconnecting");
  auto& gameOver = editor.State("gameOver");

  editor.Initial()
      .Transition()
      .Effect([this] {
        clientModel->Init();
        messageBus->Publish(CoreGameMessages::GameStarted{});
        matchModel->SendReadyToStart();
        stickerPackReveal->StartTimer(StickerPackRevealEndSeconds);
      })
      .Target(waitingForSteps);
  waitingForSteps.Event(*gameStateChangedEvent)
      .Condition([this] { return !tableLeaving->HasLeft(); })
      .Target(applyingNewStep);
  applyingNewStep
      .Entry([this](const FsmArgs& args) {
        uiSystem->CloseAllByLayer(UiCanvasList::GameplayPopups);
        ApplyNewStep(args.Data<rules::CoreGameStep>());
      })
      .Transition()
      .Target(isGameOverChoice);
  isGameOverChoice.Transition()
      .Condition([this] { return clientModel->IsGameOver; })
      .Effect([this] { tableLeaving->OnMatchDecided(); })
      .Target(disconnecting);
  isGameOverChoice.Transition().Target(waitingForSteps);
  disconnecting.Do([this] { return matchModel->CloseConnection(); })
      .Exit([this] { messageBus->PublishOnMainThread(CoreGameMessages::GameOver{}); })
      .Transition()
      .Target(gameOver);
  gameOver.Event(*gameOverEvent).Target(editor.Final());
}

void GameplayStateChart::GameplayEntry() {
  audioService->PlayMusic(audioCatalog->InGameMusic, MusicBlend);
  chatModel->SetChatEnabled(true);
  CloseAllSpeechBubbles();
  tableLeaving->SubscribeToLeaveTable();
  SubscribeToGameplayMessages();
  messageBus->Subscribe<CoreGameMessages::ActivePlayerChanged>(*this, [this](const auto& turn) {
    // The chat would cover what he is asked.
    if (turn.IsLocalPlayer) uiSystem->CloseAllByLayer(UiCanvasList::Chat);
  });
}

void GameplayStateChart::GameplayExit() {
  uiSystem->Close(uiCatalog->CoreGameConnectionPopup, UiCanvasList::ForegroundScreens);
  uiSystem->Close(uiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens);
  audioService->StopAllSfxLoops();
  messageBus->PublishOnMainThread(CoreGameMessages::GameOver{});
  CloseAllSpeechBubbles();
  UnsubscribeFromGameplayMessages();
}

void GameplayStateChart::CloseAllSpeechBubbles() {
  messageBus->PublishOnMainThread(RommeCoreGameBusMessages::RequestedSpeechBubbleClosing{});
}

void GameplayStateChart::ApplyNewStep(const rules::CoreGameStep& step) {
  clientModel->LastAppliedStep = step;
  pileLayouterSettings->MoveInstant = step.MoveInstant;
  if (!step.Messages.empty()) {
    const auto text = rules::CompressionHelper::DecompressBytes(step.Messages.front());
    messageHandler->HandleGameServerMessage(base::AsText(text), step.MoveInstant);
  }
}

void GameplayStateChart::SendMessageIndicateActivityToServer() {
  matchModel->SendGamePlayerMessage({.MessageType = CoreGamePlayerMessageType::IndicateActivity});
}

void GameplayStateChart::SendMessageIndicateLeftToServer() {
  matchModel->SendGamePlayerMessage({.MessageType = CoreGamePlayerMessageType::IndicateLeft});
}

}  // namespace match
