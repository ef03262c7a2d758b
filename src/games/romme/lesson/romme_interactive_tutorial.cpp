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

RommeInteractiveTutorial::Step RommeInteractiveTutorial::GetNextStep() const {
  constexpr auto& Order = InteractiveTutorialStepOrder::OrderList;
  const auto next = std::find(Order.begin(), Order.end(), currentStep) + 1;
  return next == Order.end() ? currentStep : *next;
}

void RommeInteractiveTutorial::SetNextStep() {
  if (GetNextStep() == currentStep) return;
  currentStep = GetNextStep();
  messageBus->Publish(RommeCoreGameBusMessages::InteractiveTutorialStepUpdated{{}, currentStep});
  tracker->Ftue(base::NameOf(currentStep), {});
}

void RommeInteractiveTutorial::RepeatStep() {
  messageBus->Publish(RommeCoreGameBusMessages::InteractiveTutorialStepUpdated{{}, currentStep});
}

}  // namespace romme
