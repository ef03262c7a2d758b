#pragma once

#include "base/task.h"
#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "interfaces/card_sprites.h"
#include "interfaces/interaction_block_service.h"
#include "interfaces/market_service.h"
#include "interfaces/tables.h"

namespace match {

// A button that changes to the next deck that the rules allow.
class CardLookCycleWidget final : public engine::Component {
 public:
  void Init(const std::string& newRuleSet) { ruleSet = newRuleSet; }

 private:
  void OnFirstFrame() override;
  base::Task<> ShowNextDeck();

  engine::Child<engine::Button> Button;
  BOOST_DESCRIBE_CLASS(CardLookCycleWidget, (), (), (), (Button))

  std::string ruleSet;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  base::Inject<interfaces::IMarketService> marketService;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::IInteractionBlockService> interactionBlockService;
};

}  // namespace match
