#include "match/screen/piles_core_game_screen.h"

#include <algorithm>

#include "base/log.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace match {

void PilesCoreGameScreenPresenter::OnLoaded() {
  CoreGameScreenPresenter::OnLoaded();
  OpenRulesButton->Clicked.Subscribe(*this, [this] {
    uiSystem->Open(uiCatalog->GameRulesPopup, interfaces::UiCanvasList::Popups,
                   interfaces::GameRulesPopupUiData{.GameVariant = GetMatchModel()->Ticket.Ruleset});
  });
}

void PilesCoreGameScreenPresenter::OnBeforeOpen() {
  CoreGameScreenPresenter::OnBeforeOpen();
  messageBus->Subscribe<CoreGameMessages::GameSetupReceived>(WhileOpen(), [this](const auto& message) {
    ShowUiContainers(true);
    // The match decides how many seats there are; until now they followed the ticket.
    UseSeatsFor(static_cast<int>(message.PlayerInfoDataList.size()));
    seats->InitPlayerData(message.PlayerInfoDataList);
  });
}

void PilesCoreGameScreenPresenter::ResetTable() {
  pilesManager->ClearTable();
  UseSeatsFor(shared::TicketDataHelper::GetTicketDataInt(GetMatchModel()->CreateTicketData.Data,
                                                         shared::TicketDataConstants::NumberOfPlayersKey, 3));
  seats->ResetView();
}

// Only the set of seats in use registers its hands, since the hands of all sets have the same numbers.
void PilesCoreGameScreenPresenter::UseSeatsFor(int players) {
  for (PlayerPanelsContainer* panels : PlayerPanels) panels->StopView();
  const auto fitting = std::find_if(PlayerPanels.begin(), PlayerPanels.end(),
                                    [players](const auto* panels) { return panels->GetNumberOfSeats() == players; });
  const bool isFound = fitting != PlayerPanels.end();
  if (!isFound) base::LogWarning("No PlayerContainer found for playerAmount: {}", players);
  seats = isFound ? *fitting : &PlayerPanels[PlayerPanels.size() - 1];
  seats->InitNumberOfPlayers();
}

}  // namespace match
