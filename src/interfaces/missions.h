#pragma once

#include "base/task.h"
#include "foundation/message_bus.h"
#include "shared/domains/missions.h"

namespace interfaces {

struct MissionsMessages {
  struct ProgressUpdated : foundation::IBusMessage {};
  // The player has come closer to the end of a task.
  struct TaskUpdated : foundation::IBusMessage {};
};

// Small tasks for each day.
class IMissionsService {
 public:
  virtual ~IMissionsService() = default;
  virtual base::Task<> StartService() = 0;
  // Empty while the player has none.
  virtual shared::MissionsProgress GetMissionsProgress() const = 0;
  // Whether progress in a task is shown as it happens.
  virtual bool TaskUpdateVisualizationEnabled() const = 0;
  virtual void EnableTaskUpdateVisualization(bool value) = 0;
};

}  // namespace interfaces
