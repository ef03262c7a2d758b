#include "games/romme/screens/romme_core_game_screen.h"

#include "base/log.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"

namespace romme {

using match::CoreGameMessages;
using Messages = RommeCoreGameBusMessages;

void RommeCoreGameScreenPresenter::OnLoaded() {
  CoreGameScreenPresenter::OnLoaded();
  OpenRulesButton->Clicked.Subscribe(*this, [this] { OpenRules(); });
}

void RommeCoreGameScreenPresenter::OpenRules() {
  uiSystem->Open(uiCatalog->GameRulesPopup, interfaces::UiCanvasList::Popups, interfaces::GameRulesPopupUiData{});
}

void RommeCoreGameScreenPresenter::OnBeforeOpen() {
  CoreGameScreenPresenter::OnBeforeOpen();
  messageBus->Subscribe<CoreGameMessages::GameSetupReceived>(WhileOpen(), [this](const auto& message) {
    // Who comes back to a match has not chosen its table now.
    UseSeatsFor(static_cast<int>(message.PlayerInfoDataList.size()));
    seats->InitPlayerData(message.PlayerInfoDataList);
  });
  messageBus->Subscribe<Messages::RoundStarted>(WhileOpen(), [this](const auto&) {
    ShowUiContainers(true);
    LayoffSequencePresenter->HideLayoffSequence();
  });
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
  CoreGameScreenPresenter::OnSetUiData();
  timeStampLocalPlayerTimeOut.reset();
  messageBus->Publish(Messages::CoreGameScreenInitialized{});
}

void RommeCoreGameScreenPresenter::OnBeforeClose() {
  LayoffSequencePresenter->HideLayoffSequence();
}

void RommeCoreGameScreenPresenter::OnClosed() {
  timeStampLocalPlayerTimeOut.reset();
  ClearTable();
}

void RommeCoreGameScreenPresenter::OnUpdate() {
  if (!timeStampLocalPlayerTimeOut || serverClock->UtcServer() <= *timeStampLocalPlayerTimeOut) return;
  base::LogInfo("The local player's time has run out");
  timeStampLocalPlayerTimeOut.reset();
  messageBus->Publish(CoreGameMessages::LocalPlayerTimedOut{});
}

// A view that is closed lives on, and so would its cards, until the next match is dealt.
void RommeCoreGameScreenPresenter::ClearTable() {
  pilesManager->CollectAllCards(RommePileType::Temp);
  cardViewFactory->Reset();
}

void RommeCoreGameScreenPresenter::ResetTable() {
  ClearTable();
  const int players = shared::TicketDataHelper::GetTicketDataInt(GetMatchModel()->CreateTicketData.Data,
                                                                 shared::TicketDataConstants::NumberOfPlayersKey, 3);
  UseSeatsFor(players);
  seats->ResetView();
}

void RommeCoreGameScreenPresenter::UseSeatsFor(int players) {
  for (match::PlayerPanelsContainer* panels : PlayerPanels) panels->StopView();
  seats = &PlayerPanels[players == 2 ? 0 : 1];
  seats->InitNumberOfPlayers();
}

}  // namespace romme
