#pragma once

#include "base/task.h"

namespace interfaces {

// The cups on the player's shelf.
class ITrophyCollectionService {
 public:
  virtual ~ITrophyCollectionService() = default;
  virtual base::Task<> StartService() = 0;
};

}  // namespace interfaces
