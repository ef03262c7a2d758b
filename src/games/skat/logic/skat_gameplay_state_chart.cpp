#include "games/skat/logic/skat_gameplay_state_chart.h"

namespace skat {
namespace {

constexpr int StickerPackRevealEndSeconds = 240;
// Nobody else waits any more.
constexpr double LastRoundSeconds = 15;

}  // namespace

std::vector<const match::TurnGameplayStateChart::View*> SkatGameplayStateChart::GetQuestions() const {
  const SkatUiCatalog& views = *skatUiCatalog;
  return {&views.ConfirmCoreGamePopup,     &views.ConfirmWithTextCoreGamePopup,
          &views.ConfirmFullCoreGamePopup, &views.PickUpSkatPopup,
          &views.RamschStartPopup,         &views.RoundResultPopup};
}

void SkatGameplayStateChart::OnGameplayStarted() {
  stickerPackReveal->StartTimer(StickerPackRevealEndSeconds);
}

void SkatGameplayStateChart::CloseAllSpeechBubbles() {
  messageBus->PublishOnMainThread(SkatCoreGameMessages::RequestedSpeechBubbleClosing{});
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

void SkatGameplayStateChart::PublishModel() {
  messageBus->PublishOnMainThread(SkatCoreGameMessages::GameModelUpdated{{}, model->Local});
}

statechart::IFsmVertexEditor& SkatGameplayStateChart::AfterLastStep(statechart::IFsmEditor& editor) {
  auto& lastRoundOver = editor.State("lastRoundOver");
  lastRoundOver.Do([this](const Activity& activity) { ShowLastRound(activity); })
      .Exit([this] { CloseAllGameplayPopups(); })
      .Transition()
      .Target(editor.Final());
  return lastRoundOver;
}

void SkatGameplayStateChart::ShowLastRound(const Activity& activity) {
  const auto goOn = [activity] { activity->Complete(); };
  resultPopups->OpenRoundResult(serverClock->UtcServer() + base::FromSeconds(LastRoundSeconds), goOn);
  messageBus->PublishOnMainThread(SkatCoreGameMessages::GameEnded{.MoveInstant = true});
  base::CallAfter(*this, LastRoundSeconds, goOn).Forget();
}

void SkatGameplayStateChart::ShowResult(const Activity& activity) {
  resultPopups->OpenFinalScore([activity] { activity->Complete(); });
}

}  // namespace skat
