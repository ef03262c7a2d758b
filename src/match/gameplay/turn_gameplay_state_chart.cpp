#include "match/gameplay/turn_gameplay_state_chart.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace match {

using interfaces::UiCanvasList;
using statechart::FsmArgs;
using statechart::IFsmEditor;

void TurnGameplayStateChart::SetupStateChart(const statechart::FsmCreateArgs& args) {
  IFsmEditor& editor = args.Editor;
  auto& loadingGameData = editor.State("loadingGameData");
  auto& gameplay = editor.State("gameplay");
  auto& gameOver = editor.State("gameOver");

  editor.Initial().Transition().Target(loadingGameData);
  loadingGameData.Entry([this] { LoadQuestions(); }).Exit([this] {
    messageBus->PublishOnMainThread(CoreGameMessages::GameDataLoaded{{}, matchModel->shared_from_this()});
  });
  loadingGameData.Transition().Target(gameplay);

  gameplay.Entry([this] { EnterGameplay(); }).Exit([this] { ExitGameplay(); });
  HandleGamePlay(gameplay.Nest(), args.Domain);
  gameplay.Transition().Target(gameOver);

  gameOver.Entry([this] { uiSystem->CloseAllByLayer(UiCanvasList::Chat); })
      .Do([this](const Activity& activity) { ShowResult(activity); })
      .Exit([this] {
        CloseAllSpeechBubbles();
        CloseAllGameplayPopups();
      })
      .Transition()
      .Target(editor.Final());
}

void TurnGameplayStateChart::HandleGamePlay(IFsmEditor& editor, statechart::IFsmDomain& domain) {
  statechart::IFsmEvent& gameStateChangedEvent = GameStateChangedEvent(domain);
  auto& waitingForSteps = editor.State("waitingForSteps");
  auto& applyingNewStep = editor.State("applyingNewStep");
  auto& isGameOverChoice = editor.Choice("isGameOverChoice");
  auto& isLocalUsersTurnChoice = editor.Choice("isLocalUsersTurnChoice");
  auto& handlingUserActivity = editor.State("handlingUserActivity");
  auto& disconnecting = editor.State("disconnecting");
  const auto isAtTable = [this] { return !tableLeaving->HasLeft(); };

  editor.Initial()
      .Transition()
      .Effect([this] {
        messageBus->Publish(CoreGameMessages::GameStarted{});
        matchModel->SendReadyToStart();
        OnGameplayStarted();
      })
      .Target(waitingForSteps);
  waitingForSteps.Event(gameStateChangedEvent).Condition(isAtTable).Target(applyingNewStep);

  applyingNewStep
      .Entry([this](const FsmArgs& args) {
        CloseAllGameplayPopups();
        ApplyNewStep(args.Data<rules::CoreGameStep>());
      })
      .Transition()
      .Effect([this] { PublishModel(); })
      .Target(isGameOverChoice);
  isGameOverChoice.Transition()
      .Condition([this] { return IsGameOver(); })
      .Effect([this] { tableLeaving->OnMatchDecided(); })
      .Target(disconnecting);
  isGameOverChoice.Transition().Target(isLocalUsersTurnChoice);
  isLocalUsersTurnChoice.Transition().Condition([this] { return IsLocalPlayersTurn(); }).Target(handlingUserActivity);
  isLocalUsersTurnChoice.Transition().Target(waitingForSteps);

  handlingUserActivity.Entry([this] {
    // The chat would cover what he is asked.
    uiSystem->CloseAllByLayer(UiCanvasList::Chat);
    messageBus->Publish(CoreGameMessages::LocalPlayerTurn{});
  });
  HandleUserActivity(handlingUserActivity.Nest(), domain);
  handlingUserActivity.Event(gameStateChangedEvent).Condition(isAtTable).Target(applyingNewStep);
  handlingUserActivity.Transition().Target(waitingForSteps);

  disconnecting.Do([this] { return matchModel->CloseConnection(); }).Exit([this] {
    messageBus->PublishOnMainThread(CoreGameMessages::GameOver{});
  });
  disconnecting.Transition().Target(AfterLastStep(editor));
}

void TurnGameplayStateChart::LoadQuestions() {
  for (const View* view : GetQuestions()) {
    if (viewFiles->Exists(view->AssetReference)) uiSystem->Preload(*view, UiCanvasList::GameplayPopups);
  }
}

void TurnGameplayStateChart::EnterGameplay() {
  CloseAllSpeechBubbles();
  tableLeaving->SubscribeToLeaveTable();
}

void TurnGameplayStateChart::ExitGameplay() {
  uiSystem->Close(uiCatalog->CoreGameConnectionPopup, UiCanvasList::ForegroundScreens);
  uiSystem->Close(uiCatalog->CoreGameInactivePopup, UiCanvasList::ForegroundScreens);
  audioService->StopAllSfxLoops();
  delayedPopup->Stop();
  messageBus->PublishOnMainThread(CoreGameMessages::GameOver{});
  CloseAllSpeechBubbles();
}

void TurnGameplayStateChart::CloseAllGameplayPopups() {
  delayedPopup->Stop();
  uiSystem->CloseAllByLayer(UiCanvasList::GameplayPopups);
}

}  // namespace match
