#include "games/romme/romme_ids.h"

#include <algorithm>

namespace romme {

RommeUiCatalog::RommeUiCatalog() {
  for (const Step step : InteractiveTutorialStepOrder::OrderList) {
    if (step != Step::None && step != Step::Final) TutorialSteps.emplace_back(step);
  }
}

const RommeUiCatalog::View* RommeUiCatalog::FindTutorialPopup(Step step) const {
  const auto found = std::find_if(TutorialSteps.begin(), TutorialSteps.end(),
                                  [step](const auto& popup) { return popup.TutorialStep == step; });
  return found == TutorialSteps.end() ? nullptr : &*found;
}

}  // namespace romme
