#pragma once

#include "engine/nodes/node.h"
#include "games/tarot/model/popup_data.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/timer_texts.h"

namespace tarot {

// How high does the player bid? It leaves his hand free, for that is what he looks at.
class BiddingPopupPresenter final : public foundation::UiPresenterWith<BiddingPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  void Announce(TarotContractType contract);

  // In the order of the contracts, with what lies over the lowest one that wins the bidding.
  engine::Children<shell::ActivatableButton> ContractButton;
  engine::Children<engine::Node> LowestBid;
  engine::Child<shell::TimeOutTextWidget> TimeOutTextWidget;
  BOOST_DESCRIBE_CLASS(BiddingPopupPresenter, (), (), (), (ContractButton, LowestBid, TimeOutTextWidget))

  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace tarot
