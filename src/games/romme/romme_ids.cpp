#include "games/romme/romme_ids.h"

#include "base/collections.h"

namespace romme {

RommeUiCatalog::RommeUiCatalog() {
  for (const Step step : InteractiveTutorialStepOrder::OrderList) {
    if (step != Step::None && step != Step::Final) TutorialSteps.emplace_back(step);
  }
}

const RommeUiCatalog::View* RommeUiCatalog::FindTutorialPopup(Step step) const {
  return base::FindBy(TutorialSteps, &RommeTutorialStepUiViewDefinition::TutorialStep, step);
}

}  // namespace romme
