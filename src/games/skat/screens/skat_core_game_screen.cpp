#include "games/skat/screens/skat_core_game_screen.h"

#include "rules/skat/state.h"
#include "shell/texts/loca_keys.h"

namespace skat {

using Options = shared::TicketDataConstants;
using Helper = shared::TicketDataHelper;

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

match::TableLook SkatCoreGameScreenPresenter::GetTableLook(const shared::TicketData& ticketData) {
  const std::string ruleSet = Helper::GetTicketDataString(ticketData.Data, Options::RulesetKey, "");
  const auto table = tableGroupProvider->GetTableDefinition(ticketData.TableGroupId, ticketData.TableId);
  const int tier = table ? table->TableTier : 0;
  return {.Views = {"table/Cloth" + std::to_string(tier + 1),
                    ruleSet == SkatRuleSet::TurnierSkat ? "table/WoodTournament" : "table/WoodPub", GetDecoration()},
          .NameKey = shell::LocaKeyHelper::GetTableNameKey(ticketData.TableGroupId, ticketData.TableId)};
}

std::string SkatCoreGameScreenPresenter::GetDecoration() const {
  const std::string themed = appThemeService->GetTableDecoReference(NumPlayers);
  return themed.empty() ? "table/Decoration" : themed;
}

}  // namespace skat
