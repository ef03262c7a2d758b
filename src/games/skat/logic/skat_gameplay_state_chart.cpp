#include "games/skat/logic/skat_gameplay_state_chart.h"

#include "interfaces/ui_canvas_list.h"

namespace skat {

using interfaces::UiCanvasList;
using match::CoreGameMessages;
using statechart::FsmArgs;
using statechart::IFsmEditor;

namespace {

constexpr int StickerPackRevealEndSeconds = 240;
// Nobody else waits any more.
constexpr double LastRoundSeconds = 15;

}  // namespace

void SkatGameplayStateChart::SetupStateChart(const statechart::FsmCreateArgs& args) {
  gameStateChangedEvent = &match::GameStateChangedEvent(args.Domain);

  IFsmEditor& editor = args.Editor;
  auto& loadingGameData = editor.State("loadingGameData");
  auto& gameplay = editor.State("gameplay");
  auto& gameOver = editor.State("gameOver");

  editor.Initial().Transition().Target(loadingGameData);
  loadingGameData.Entry([this] { LoadViews(); }).Exit([this] {
    messageBus->PublishOnMainThread(CoreGameMessages::GameDataLoaded{{}, matchModel->shared_from_this()});
  });
  loadingGameData.Transition().Target(gameplay);

  gameplay.Entry([this] { EnterGameplay(); }).Exit([this] { ExitGameplay(); });
  HandleGamePlay(gameplay.Nest(), args.Domain);
  gameplay.Transition().Target(gameOver);

  gameOver.Entry([this] { uiSystem->CloseAllByLayer(UiCanvasList::Chat); })
      .Do([this](const std::shared_ptr<statechart::IFsmDoActivity>& activity) {
        resultPopups->OpenFinalScore([activity] { activity->Complete(); });
      })
      .Exit([this] {
        CloseAllSpeechBubbles();
        CloseAllGameplayPopups();
      })
      .Transition()
      .Target(editor.Final());
}

void SkatGameplayStateChart::HandleGamePlay(IFsmEditor& editor, statechart::IFsmDomain& domain) {
  auto& waitingForSteps = editor.State("waitingForSteps");
  auto& applyingNewSteps = editor.State("applyingNewSteps");
  auto& isGameOverChoice = editor.Choice("isGameOverChoice");
  auto& isLocalUsersTurnChoice = editor.Choice("isLocalUsersTurnChoice");
  auto& handlingUserActivity = editor.State("handlingUserActivity");
  auto& disconnecting = editor.State("disconnecting");
  auto& lastRoundOver = editor.State("lastRoundOver");
  const auto isAtTable = [this] { return !tableLeaving->HasLeft(); };

  editor.Initial()
      .Transition()
      .Effect([this] {
        messageBus->Publish(CoreGameMessages::GameStarted{});
        matchModel->SendReadyToStart();
        stickerPackReveal->StartTimer(StickerPackRevealEndSeconds);
      })
      .Target(waitingForSteps);
  waitingForSteps.Event(*gameStateChangedEvent).Condition(isAtTable).Target(applyingNewSteps);

  applyingNewSteps.Entry([this](const FsmArgs& args) {
    CloseAllGameplayPopups();
    ApplyNewStep(args.Data<rules::CoreGameStep>());
  });
  applyingNewSteps.Transition()
      .Effect([this] {
        messageBus->PublishOnMainThread(SkatCoreGameMessages::GameModelUpdated{{}, model->Local});
      })
      .Target(isGameOverChoice);
  isGameOverChoice.Transition()
      .Condition([this] { return model->Local->Phase == SimSkatPhase::GameOver; })
      .Target(disconnecting);
  isGameOverChoice.Transition().Target(isLocalUsersTurnChoice);
  isLocalUsersTurnChoice.Transition()
      .Condition([this] { return model->Local->IsLocalPlayersTurn(); })
      .Target(handlingUserActivity);
  isLocalUsersTurnChoice.Transition().Target(waitingForSteps);

  handlingUserActivity.Entry([this] { messageBus->Publish(CoreGameMessages::LocalPlayerTurn{}); });
  playerTurn->HandleUserActivity(handlingUserActivity.Nest(), domain);
  handlingUserActivity.Event(*gameStateChangedEvent).Condition(isAtTable).Target(applyingNewSteps);
  handlingUserActivity.Transition().Target(waitingForSteps);

  disconnecting.Do([this] { return matchModel->CloseConnection(); }).Exit([this] {
    messageBus->PublishOnMainThread(CoreGameMessages::GameOver{});
  });
  disconnecting.Transition().Target(lastRoundOver);
  lastRoundOver.Do([this](const std::shared_ptr<statechart::IFsmDoActivity>& activity) { ShowLastRound(activity); })
      .Exit([this] { CloseAllGameplayPopups(); })
      .Transition()
      .Target(editor.Final());
}

// --- What the states do

// A popup that still loads can't be closed, and would open over whatever comes next.
void SkatGameplayStateChart::LoadViews() {
  const SkatUiCatalog& views = *skatUiCatalog;
  for (const auto* view : {&views.ConfirmCoreGamePopup, &views.ConfirmWithTextCoreGamePopup,
                           &views.ConfirmFullCoreGamePopup, &views.RamschStartPopup, &views.RoundResultPopup}) {
    if (viewFiles->Exists(view->AssetReference)) uiSystem->Preload(*view, UiCanvasList::GameplayPopups);
  }
}

void SkatGameplayStateChart::EnterGameplay() {
  CloseAllSpeechBubbles();
  tableLeaving->SubscribeToLeaveTable();
}

void SkatGameplayStateChart::ExitGameplay() {
  uiSystem->Close(uiCatalog->CoreGameConnectionPopup, UiCanvasList::ForegroundScreens);
  uiSystem->Close(uiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens);
  audioService->StopAllSfxLoops();
  delayedPopup->Stop();
  messageBus->PublishOnMainThread(CoreGameMessages::GameOver{});
  CloseAllSpeechBubbles();
  tableLeaving->UnsubscribeFromLeaveTable();
}

void SkatGameplayStateChart::ApplyNewStep(const rules::CoreGameStep& step) {
  model->LastAppliedStep = step;
  model->AMessageWasHidden = false;
  model->Local->LocalPlayerIndex = step.TargetPlayerIndex;
  for (const auto& message : step.Messages) messageHandler->HandleGameServerMessage(message, step.MoveInstant);
  cardMoves->ReturnRefusedCard();
  if (model->AMessageWasHidden) return;
  messageBus->Publish(
      SkatCoreGameMessages::CurrentPlayerChanged{{}, model->Local, matchModel->shared_from_this(), step.Index});
}

void SkatGameplayStateChart::ShowLastRound(const std::shared_ptr<statechart::IFsmDoActivity>& activity) {
  const auto goOn = [activity] { activity->Complete(); };
  resultPopups->OpenRoundResult(serverClock->UtcServer() + base::FromSeconds(LastRoundSeconds), goOn);
  messageBus->PublishOnMainThread(SkatCoreGameMessages::GameEnded{.MoveInstant = true});
  base::CallAfter(*this, LastRoundSeconds, goOn).Forget();
}

void SkatGameplayStateChart::CloseAllGameplayPopups() {
  delayedPopup->Stop();
  uiSystem->CloseAllByLayer(UiCanvasList::GameplayPopups);
}

void SkatGameplayStateChart::CloseAllSpeechBubbles() {
  messageBus->PublishOnMainThread(SkatCoreGameMessages::RequestedSpeechBubbleClosing{});
}

}  // namespace skat
