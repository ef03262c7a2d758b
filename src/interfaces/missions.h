#pragma once

#include "base/task.h"

namespace interfaces {

// Small tasks for each day.
class IMissionsService {
 public:
  virtual ~IMissionsService() = default;
  virtual base::Task<> StartService() = 0;
};

}  // namespace interfaces
