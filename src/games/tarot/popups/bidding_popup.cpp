#include "games/tarot/popups/bidding_popup.h"

#include "base/collections.h"
#include "base/record.h"
#include "games/tarot/model/tarot_core_game_messages.h"
#include "match/gameplay/match_messages.h"

namespace tarot {

void BiddingPopupPresenter::OnLoaded() {
  for (std::size_t place = 0; place < ContractButton.size(); ++place) {
    const auto contract = static_cast<TarotContractType>(place + 1);
    ContractButton[place].Init(std::string{"CoreGame.Contract."} + base::NameOf(contract), static_cast<int>(contract));
    // A click: a finger that slides off the button has changed its mind.
    ContractButton[place].Clicked.Subscribe(*this, [this, contract] { Announce(contract); });
  }
}

void BiddingPopupPresenter::OnSetUiData() {
  TimeOutTextWidget->SetTimeOutTimeStamp(UiData->TimeOutTimeStamp);
  const auto& selectable = UiData->SelectableContracts;
  auto lowest = TarotContractType::None;
  for (const TarotContractType contract : selectable) {
    if (contract > TarotContractType::Pass && (lowest == TarotContractType::None || contract < lowest))
      lowest = contract;
  }
  for (std::size_t place = 0; place < ContractButton.size(); ++place) {
    const auto contract = static_cast<TarotContractType>(place + 1);
    const bool isSelectable = base::Contains(selectable, contract);
    ContractButton[place].SetButtonActive(true);
    ContractButton[place].SetButtonDisabled(!isSelectable);
    LowestBid[place].SetActive(contract == lowest);
  }
  messageBus->Subscribe<match::CoreGameMessages::LocalPlayerTimedOut>(WhileOpen(), [this](const auto&) { Close(); });
}

void BiddingPopupPresenter::Announce(TarotContractType contract) {
  messageBus->Publish(TarotCoreGameBusMessages::UserInteractionBiddingContractSelected{{}, contract});
  Close();
}

}  // namespace tarot
