#include "games/maumau/logic/maumau_gameplay_state_chart.h"

namespace maumau {

using Messages = MauMauCoreGameMessages;

namespace {

// Older steps are not animated any more: the player was away.
constexpr base::Duration OldAge = std::chrono::seconds{3};

}  // namespace

std::vector<const match::TurnGameplayStateChart::View*> MauMauGameplayStateChart::GetQuestions() const {
  const MauMauUiCatalog& views = *mauMauUiCatalog;
  return {&views.NominateSuitPopup, &views.RoundPlayedOutPopup, &views.RoundResultPopup, &views.CoreGameActionPopup};
}

void MauMauGameplayStateChart::CloseAllSpeechBubbles() {
  messageBus->PublishOnMainThread(Messages::RequestedSpeechBubbleClosing{});
}

void MauMauGameplayStateChart::ApplyNewStep(const rules::CoreGameStep& step) {
  const bool isOld = serverClock->UtcServer() - step.TimeStamp > OldAge;
  model->LastAppliedStep = step;
  for (const rules::StepChange& change : rules::ReadChanges(step)) {
    TakeOver(change);
    if (!change.Moves.empty()) playerTurn->OnMatchWentOn();
    for (const auto& [player, action] : change.Moves) actionMessages->Show(player.Value, action.Value, isOld);
  }
  cardMoves->ReturnRefusedCard();
  messageBus->Publish(
      Messages::CurrentPlayerChanged{{}, model->shared_from_this(), matchModel->shared_from_this(), step.Index});
}

void MauMauGameplayStateChart::TakeOver(const rules::StepChange& change) {
  model->Data = std::make_shared<const MauMauClientDataModel>(lastClientDataModel.Read({change.Patch, change.Hash}));
  model->LastAppliedTimeStamp = change.LastApplied;
  model->TimeoutTimeStamp = change.Timeout;
  model->NextTimeStamp = change.Next;
}

void MauMauGameplayStateChart::PublishModel() {
  messageBus->PublishOnMainThread(Messages::GameModelUpdated{{}, model->Data});
}

void MauMauGameplayStateChart::ShowResult(const Activity& activity) {
  resultPopups->OpenRoundResult({}, [activity] { activity->Complete(); });
}

}  // namespace maumau
