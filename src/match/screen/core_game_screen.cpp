#include "match/screen/core_game_screen.h"

#include "base/log.h"
#include "engine/motion/node_tweens.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/screen/options_menu.h"

namespace match {

void CoreGameScreenPresenter::OnLoaded() {
  OptionsMenuButton->Clicked.Subscribe(*this, [this] { OnOptionsMenuButton(); });
}

void CoreGameScreenPresenter::OnBeforeOpen() {
  messageBus->Subscribe<MatchmakingMessages::MatchDataLoaded>(
      WhileOpen(), [this](const auto& message) { matchModel = message.MatchModel; });
  messageBus->Subscribe<MatchmakingMessages::MatchOver>(WhileOpen(), [this](const auto&) {
    FadeContent(1, 0);
    ResetTable();
  });
}

void CoreGameScreenPresenter::OnSetUiData() {
  matchModel = UiData->MatchModel;
  ShowUiContainers(false);
  FadeContent(0, 1);
  ResetTable();
  OpenTable().Forget();
}

base::Task<> CoreGameScreenPresenter::OpenTable() {
  try {
    co_await BackgroundPresenter->Show(GetTableLook(matchModel->CreateTicketData));
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "the table's background");
  }
  // Even after an error: nobody could play behind the fade.
  fadeTransitionService->StopTransition();
}

TableLook CoreGameScreenPresenter::GetTableLook(const shared::TicketData& ticketData) const {
  const auto table = tableGroupProvider->GetTableDefinition(ticketData.TableGroupId, ticketData.TableId);
  const int tier = table ? table->TableTier : 0;
  const int players =
      shared::TicketDataHelper::GetTicketDataInt(ticketData.Data, shared::TicketDataConstants::NumberOfPlayersKey, 3);
  const std::string themed = appThemeService->GetTableDecoReference(players);
  return {.Views = {"table/Cloth" + std::to_string(tier + 1), GetWood(ticketData),
                    themed.empty() ? GetDecoration(ticketData) : themed},
          .NameKey = tableNames.GetKey(ticketData)};
}

void CoreGameScreenPresenter::ShowUiContainers(bool show) {
  for (engine::Node* container : UiContainer) container->SetActive(show);
}

void CoreGameScreenPresenter::FadeContent(float from, float to) {
  engine::KillTweens(*ContentContainer);
  ContentContainer->Alpha = from;
  engine::FadeTo(*ContentContainer, to, FadeTime);
}

bool CoreGameScreenPresenter::BackButtonPressed() {
  if (OptionsMenuButton->IsActiveAndInteractable()) OnOptionsMenuButton();
  return true;
}

void CoreGameScreenPresenter::OnOptionsMenuButton() {
  CoreGameOptionsMenuUiData data;
  data.MatchModel = matchModel;
  uiSystem->Open(uiCatalog->CoreGameOptionsMenu, interfaces::UiCanvasList::Popups, std::move(data));
}

}  // namespace match
