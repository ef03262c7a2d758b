#include "match/screen/options_menu.h"

#include "engine/device.h"
#include "interfaces/blimp_messages.h"
#include "match/gameplay/match_messages.h"

namespace match {

void CoreGameOptionsMenuPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  // The match asks the player to confirm; until then the menu stays open.
  LeaveTableButton->Clicked.Subscribe(*this, [this] { messageBus->Publish(CoreGameMessages::LeaveTable{}); });
  if (GameRulesButton) {
    GameRulesButton->Clicked.Subscribe(*this, [this] { helpshiftService->ShowGameInstructions(); });
  }
  CopyMatchIdButton->Clicked.Subscribe(*this, [this] { CopyMatchId(); });
}

void CoreGameOptionsMenuPresenter::OnSetUiData() {
  MatchIdText->SetText("<b>MatchId:</b> " + UiData->MatchModel->Match.Id);
  if (!CardLookCycleWidget) return;
  CardLookCycleWidget->Init(shared::TicketDataHelper::GetTicketDataString(UiData->MatchModel->Ticket.TicketData.Data,
                                                                          shared::TicketDataConstants::RulesetKey, ""));
}

void CoreGameOptionsMenuPresenter::CopyMatchId() {
  engine::CopyToClipboard(UiData->MatchModel->Match.Id);
  messageBus->Publish(interfaces::BlimpMessages::Show{.Text = l10n->GetText("Settings.CopyMatchIdToClipboard")});
}

bool CoreGameOptionsMenuPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace match
