#include "games/romme/screens/romme_core_game_screen.h"

#include "base/log.h"

namespace romme {

using match::CoreGameMessages;
using Messages = RommeCoreGameBusMessages;

void RommeCoreGameScreenPresenter::OnBeforeOpen() {
  PilesCoreGameScreenPresenter::OnBeforeOpen();
  messageBus->Subscribe<Messages::RoundStarted>(WhileOpen(),
                                                [this](const auto&) { LayoffSequencePresenter->HideLayoffSequence(); });
  messageBus->Subscribe<Messages::ShowLayoffSequence>(WhileOpen(), [this](const auto& message) {
    LayoffSequencePresenter->ShowLayoffSequence(message.RoundResult, *GetMatchModel());
  });
  messageBus->Subscribe<Messages::HideLayoffSequence>(
      WhileOpen(), [this](const auto&) { LayoffSequencePresenter->HideLayoffSequence(); });
  messageBus->Subscribe<match::MatchmakingMessages::MatchOver>(WhileOpen(), [this](const auto&) {
    timeStampLocalPlayerTimeOut.reset();
    LayoffSequencePresenter->HideLayoffSequence();
  });
  messageBus->Subscribe<CoreGameMessages::ActivePlayerChanged>(WhileOpen(), [this](const auto& message) {
    timeStampLocalPlayerTimeOut = message.IsLocalPlayer ? std::optional{message.TimeStampTimeOut} : std::nullopt;
  });
}

void RommeCoreGameScreenPresenter::OnSetUiData() {
  PilesCoreGameScreenPresenter::OnSetUiData();
  timeStampLocalPlayerTimeOut.reset();
  messageBus->Publish(Messages::CoreGameScreenInitialized{});
}

void RommeCoreGameScreenPresenter::OnBeforeClose() {
  LayoffSequencePresenter->HideLayoffSequence();
}

void RommeCoreGameScreenPresenter::OnUpdate() {
  if (!timeStampLocalPlayerTimeOut || serverClock->UtcServer() <= *timeStampLocalPlayerTimeOut) return;
  base::LogInfo(
      "[RommeCoreGameScreenPresenter] Local player timed out => [currentTime {}] [timeStampLocalPlayerTimeOut {}]",
      base::FormatIsoTime(serverClock->UtcServer()), base::FormatIsoTime(*timeStampLocalPlayerTimeOut));
  timeStampLocalPlayerTimeOut.reset();
  messageBus->Publish(CoreGameMessages::LocalPlayerTimedOut{});
}

}  // namespace romme
