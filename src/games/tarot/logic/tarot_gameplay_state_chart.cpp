#include "games/tarot/logic/tarot_gameplay_state_chart.h"

#include <algorithm>

#include "interfaces/ui_canvas_list.h"
#include "rules/tarot/messages.h"

namespace tarot {

using match::CoreGameMessages;

void TarotGameplayStateChart::SubscribeToGameplayMessages() {
  using Chart = TarotGameplayStateChart;
  // A popup that is still loading can't be closed.
  for (const auto* popup : {&tarotUiCatalog->BiddingPopup, &tarotUiCatalog->CallKingPopup})
    uiSystem->Preload(*popup, interfaces::UiCanvasList::GameplayPopups);
  messageBus->Subscribe(*this, &Chart::OnActivePlayerChanged);
  messageBus->Subscribe(*this, &Chart::OnUserInteractionBiddingContractSelected);
  messageBus->Subscribe(*this, &Chart::OnUserInteractionCallKingSelected);
  // With the last bid the result is settled, long before the table has played it out.
  messageBus->Subscribe<Messages::TablePlaysByItself>(*this, [this](const auto&) {
    if (matchModel->Match.GameStatus.GameOver) tableLeaving->OnMatchDecided();
  });
  tableLeaving->Left.Subscribe(*this, [this] { EndTurn(); });
}

void TarotGameplayStateChart::UnsubscribeFromGameplayMessages() {
  timeOut.Stop();
  messageBus->UnsubscribeAll(*this);
}

void TarotGameplayStateChart::OnActivePlayerChanged(const CoreGameMessages::ActivePlayerChanged& message) {
  timeOut.Stop();
  tarotClientModel->ActivePlayerIndex = message.ActivePlayerIndex;
  if (!message.IsLocalPlayer) return;
  // A player who is told late has only the time that is left.
  const base::TimePoint now = std::max(serverClock->UtcServer(), message.TimeStampNow);
  const double seconds = std::max(0.0, base::ToSeconds(message.TimeStampTimeOut - now));
  timeOut = base::CallAfter(*this, seconds, [this] { OnTimeOut(); });
}

void TarotGameplayStateChart::OnTimeOut() {
  tarotClientModel->ActivePlayerIndex = -1;
  messageBus->Publish(CoreGameMessages::LocalPlayerTimedOut{});
  EndTurn();
  audioService->PlaySfx(audioCatalog->TimeOut);
}

void TarotGameplayStateChart::OnUserInteractionBiddingContractSelected(
    const Messages::UserInteractionBiddingContractSelected& message) {
  auto choice = std::make_shared<BiddingTurnPlayerSelectionMessageValue>();
  choice->SelectedContract = message.ContractType;
  Answer(ClientMessageKey::BiddingTurnPlayerSelection, std::move(choice));
}

void TarotGameplayStateChart::OnUserInteractionCallKingSelected(
    const Messages::UserInteractionCallKingSelected& message) {
  auto choice = std::make_shared<CallKingTurnPlayerSelectionMessageValue>();
  choice->SelectedCard = message.SelectedCard;
  Answer(ClientMessageKey::CallKingTurnPlayerSelection, std::move(choice));
}

void TarotGameplayStateChart::Answer(const char* key, std::shared_ptr<rules::IClientMessageValue> choice) {
  // Too late, or the second one.
  if (!tarotClientModel->IsLocalPlayerActive()) return;
  EndTurn();
  messageHandler->SendClientMessage(key, std::move(choice), tarotClientModel->LastAppliedStep.Index);
}

}  // namespace tarot
