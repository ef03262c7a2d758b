#include "games/romme/lesson/romme_interactive_tutorial.h"

#include <algorithm>

#include "base/record.h"

namespace romme {

void RommeInteractiveTutorial::Reset() {
  isActive = false;
  currentStep = Step::None;
}

void RommeInteractiveTutorial::GiveUp() {
  Reset();
  messageBus->Publish(RommeCoreGameBusMessages::PreventRevokePermanently{{}, false});
  messageBus->Publish(RommeCoreGameBusMessages::InteractiveTutorialGivenUp{});
}

void RommeInteractiveTutorial::SetNextStep() {
  constexpr auto& Order = InteractiveTutorialStepOrder::OrderList;
  const auto next = std::find(Order.begin(), Order.end(), currentStep) + 1;
  if (next == Order.end()) return;
  currentStep = *next;
  messageBus->Publish(RommeCoreGameBusMessages::InteractiveTutorialStepUpdated{{}, currentStep});
  tracker->Ftue(base::NameOf(currentStep), {});
}

}  // namespace romme
