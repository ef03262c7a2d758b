#pragma once

#include "base/task.h"

namespace interfaces {

// Darkens the screen while the app moves between the lobby and a match. Callers are counted: the last one lifts it.
class IFadeTransitionService {
 public:
  virtual ~IFadeTransitionService() = default;
  virtual void StartTransition() = 0;
  // Ends when it is dark.
  virtual base::Task<> StartTransitionAsync() = 0;
  virtual void StopTransition() = 0;
  virtual int GetTransitionLengthInMs() const = 0;
  virtual void Reset() = 0;
};

}  // namespace interfaces
