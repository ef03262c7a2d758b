#include "games/skat/screens/skat_core_game_screen.h"

#include "rules/skat/state.h"

namespace skat {
void SkatCoreGameScreenPresenter::OnBeforeOpen() {
  CoreGameScreenPresenter::OnBeforeOpen();
  const auto init = [this](const auto& message) { GameContainer->Init(*message.SkatLocalModel, *message.MatchModel); };
  messageBus->Subscribe<SkatCoreGameMessages::GameStarted>(WhileOpen(), init);
  messageBus->Subscribe<SkatCoreGameMessages::RoundStarted>(WhileOpen(), init);
  messageBus->Subscribe<SkatCoreGameMessages::GameModelUpdated>(
      WhileOpen(), [this](const auto& message) { OnModelUpdated(*message.LocalModel); });
}

void SkatCoreGameScreenPresenter::ResetTable() {
  GameContainer->Stop();
  GameContainer->Reset();
  SkatActionButtonsContainer->GetNode().SetActive(false);
}

void SkatCoreGameScreenPresenter::OnModelUpdated(const SkatLocalModel& model) {
  SkatActionButtonsContainer->GetNode().SetActive(model.Phase == SimSkatPhase::Play);
  ShowUiContainers(model.Phase != SimSkatPhase::GameStart && model.Phase != SimSkatPhase::GameReady);
}

match::TableLook SkatCoreGameScreenPresenter::GetTableLook(const shared::TicketData& ticketData) const {
  match::TableLook look = CoreGameScreenPresenter::GetTableLook(ticketData);
  const std::string accounting = shared::TicketDataHelper::GetTicketDataString(
      ticketData.Data, shared::TicketDataConstants::AccountingModeKey, "");
  if (accounting == SkatAccountingMode::ListTournament) look.Views = {"table/Tournament"};
  return look;
}

std::string SkatCoreGameScreenPresenter::GetWood(const shared::TicketData& ticketData) const {
  const std::string ruleSet =
      shared::TicketDataHelper::GetTicketDataString(ticketData.Data, shared::TicketDataConstants::RulesetKey, "");
  return ruleSet == SkatRuleSet::TurnierSkat ? "table/WoodTournament" : "table/WoodPub";
}

}  // namespace skat
