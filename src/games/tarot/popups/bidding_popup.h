#pragma once

#include "engine/nodes/node.h"
#include "games/tarot/model/popup_data.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/timer_texts.h"

namespace tarot {

// Asks the player for his bid. Doesn't cover his hand, since that is what he looks at.
class BiddingPopupPresenter final : public foundation::UiPresenterWith<BiddingPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  void Announce(TarotContractType contract);

  // Both in the order of the contracts. `LowestBid` marks the lowest one that wins the bidding.
  engine::Children<shell::ActivatableButton> ContractButton;
  engine::Children<engine::Node> LowestBid;
  engine::Child<shell::TimeOutTextWidget> TimeOutTextWidget;
  BOOST_DESCRIBE_CLASS(BiddingPopupPresenter, (), (), (), (ContractButton, LowestBid, TimeOutTextWidget))

  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace tarot
