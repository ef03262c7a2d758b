#pragma once

#include "base/task.h"

namespace interfaces {

// Letters to the player, some with a gift.
class IInboxService {
 public:
  virtual ~IInboxService() = default;
  virtual base::Task<> StartService() = 0;
  virtual int GetUnreadMessageCount() const = 0;
};

}  // namespace interfaces
