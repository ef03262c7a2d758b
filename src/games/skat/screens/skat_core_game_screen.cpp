#include "games/skat/screens/skat_core_game_screen.h"

#include "rules/skat/state.h"

namespace skat {
namespace {

using Constants = shared::TicketDataConstants;

bool Has(const shared::TicketData& ticketData, const char* key, const char* value) {
  return shared::TicketDataHelper::GetTicketDataString(ticketData.Data, key, "") == value;
}

}  // namespace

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
  if (Has(ticketData, Constants::AccountingModeKey, SkatAccountingMode::ListTournament))
    look.Views = {"table/Tournament"};
  return look;
}

std::string SkatCoreGameScreenPresenter::GetWood(const shared::TicketData& ticketData) const {
  return Has(ticketData, Constants::RulesetKey, SkatRuleSet::TurnierSkat) ? "table/WoodTournament" : "table/WoodPub";
}

// Whatever its rules, a table of Cent-Skat shows that every point costs.
std::string SkatCoreGameScreenPresenter::GetDecoration(const shared::TicketData& ticketData) const {
  if (Has(ticketData, Constants::AccountingModeKey, SkatAccountingMode::CentSkat)) return "table/DecorationCentSkat";
  if (Has(ticketData, Constants::RulesetKey, SkatRuleSet::TurnierSkat)) return "table/DecorationTournament";
  return CoreGameScreenPresenter::GetDecoration(ticketData);
}

}  // namespace skat
