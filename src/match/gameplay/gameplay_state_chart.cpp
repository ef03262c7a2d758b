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
    MessageBus->PublishOnMainThread(CoreGameMessages::GameDataLoaded{{}, MatchModel->shared_from_this()});
  });
  loadingGameData.Transition().Target(gameplay);

  gameplay.Entry([this] { GameplayEntry(); });
  HandleGamePlay(gameplay.Nest());
  gameplay.Exit([this] { GameplayExit(); });
  gameplay.Event(*abortGameplayTimeoutEvent).Target(gameAbortTimeout);
  gameplay.Transition().Target(gameOver);
  gameOver.Transition().Target(editor.Final());
  gameAbortTimeout.Do([this](const std::shared_ptr<statechart::IFsmDoActivity>&) { TableExit->OpenKickedOutPopup(); });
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
        ClientModel->Init();
        MessageBus->Publish(CoreGameMessages::GameStarted{});
        MatchModel->SendReadyToStart();
        stickerPackReveal->StartTimer(StickerPackRevealEndSeconds);
      })
      .Target(waitingForSteps);
  waitingForSteps.Event(*gameStateChangedEvent)
      .Condition([this] { return !TableLeaving->HasLeft(); })
      .Target(applyingNewStep);
  applyingNewStep
      .Entry([this](const FsmArgs& args) {
        UiSystem->CloseAllByLayer(UiCanvasList::GameplayPopups);
        ApplyNewStep(args.Data<rules::CoreGameStep>());
      })
      .Transition()
      .Target(isGameOverChoice);
  isGameOverChoice.Transition().Condition([this] { return ClientModel->IsGameOver; }).Target(disconnecting);
  isGameOverChoice.Transition().Target(waitingForSteps);
  disconnecting.Do([this] { return MatchModel->CloseConnection(); })
      .Exit([this] { MessageBus->PublishOnMainThread(CoreGameMessages::GameOver{}); })
      .Transition()
      .Target(gameOver);
  gameOver.Event(*gameOverEvent).Target(editor.Final());
}

void GameplayStateChart::GameplayEntry() {
  AudioService->PlayMusic(AudioCatalog->InGameMusic, MusicBlend);
  chatModel->SetChatEnabled(true);
  CloseAllSpeechBubbles();
  TableLeaving->SubscribeToLeaveTable();
  SubscribeToGameplayMessages();
  MessageBus->Subscribe<CoreGameMessages::ActivePlayerChanged>(*this, [this](const auto& turn) {
    // The chat would cover what he is asked.
    if (turn.IsLocalPlayer) UiSystem->CloseAllByLayer(UiCanvasList::Chat);
  });
}

void GameplayStateChart::GameplayExit() {
  UiSystem->Close(UiCatalog->CoreGameConnectionPopup, UiCanvasList::ForegroundScreens);
  UiSystem->Close(UiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens);
  AudioService->StopAllSfxLoops();
  MessageBus->PublishOnMainThread(CoreGameMessages::GameOver{});
  CloseAllSpeechBubbles();
  TableLeaving->UnsubscribeFromLeaveTable();
  UnsubscribeFromGameplayMessages();
}

void GameplayStateChart::CloseAllSpeechBubbles() {
  MessageBus->PublishOnMainThread(RommeCoreGameBusMessages::RequestedSpeechBubbleClosing{});
}

void GameplayStateChart::ApplyNewStep(const rules::CoreGameStep& step) {
  ClientModel->LastAppliedStep = step;
  PileLayouterSettings->MoveInstant = step.MoveInstant;
  if (!step.Messages.empty()) {
    const auto text = rules::CompressionHelper::DecompressBytes(step.Messages.front());
    MessageHandler->HandleGameServerMessage(base::AsText(text), step.MoveInstant);
  }
}

void GameplayStateChart::SendMessageIndicateActivityToServer() {
  MatchModel->SendGamePlayerMessage({.MessageType = CoreGamePlayerMessageType::IndicateActivity});
}

void GameplayStateChart::SendMessageIndicateLeftToServer() {
  MatchModel->SendGamePlayerMessage({.MessageType = CoreGamePlayerMessageType::IndicateLeft});
}

}  // namespace match
