#include "rules/step_changes.h"

#include <fmt/format.h>

#include "base/error.h"
#include "rules/messages.h"

namespace rules {

std::vector<StepChange> ReadChanges(const CoreGameStep& step) {
  const bool isSimultaneous = step.PlayerIndex == SimPlayer::Simultaneous.Value;
  const std::size_t count = isSimultaneous ? 1 : step.Messages.size();
  const auto check = [&](const char* name, std::size_t size) {
    if (size != count)
      throw base::Error(fmt::format("Step {}: {} has {} entries, not {}", step.Index, name, size, count));
  };
  check("ClientDataModelPatches", step.ClientDataModelPatches.size());
  check("LastAppliedTimeStamps", step.LastAppliedTimeStamps.size());
  check("TimeoutTimeStamps", step.TimeoutTimeStamps.size());
  check("NextTimeStamps", step.NextTimeStamps.size());
  if (!step.ClientDataModelHashes.empty()) check("ClientDataModelHashes", step.ClientDataModelHashes.size());

  std::vector<StepChange> changes;
  for (std::size_t index = 0; index < count; ++index) {
    changes.push_back(
        {step.ClientDataModelPatches[index],
         step.ClientDataModelHashes.empty() ? std::vector<std::uint8_t>{} : step.ClientDataModelHashes[index],
         step.LastAppliedTimeStamps[index],
         step.TimeoutTimeStamps[index],
         step.NextTimeStamps[index],
         {}});
  }
  for (std::size_t index = 0; index < step.Messages.size(); ++index) {
    const SimAction action = DecodeAction(step.Messages[index]);
    if (!isSimultaneous) {
      changes[index].Moves.emplace_back(SimPlayer{step.PlayerIndex}, action);
    } else if (action != SimAction::NotParticipatedAction) {
      changes[0].Moves.emplace_back(SimPlayer{static_cast<int>(index)}, action);
    }
  }
  return changes;
}

}  // namespace rules
