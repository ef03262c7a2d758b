#pragma once

#include <functional>
#include <string>

#include "base/task.h"

namespace interfaces {

// Measures the calls that go over the connection to a match. Only load tests bind one.
class ISignalRInstrumentation {
 public:
  virtual ~ISignalRInstrumentation() = default;
  // Called after each failure; may be empty.
  virtual const std::function<void()>& OnError() const = 0;
  virtual void SetOnError(std::function<void()> onError) = 0;
  // Returns the same call.
  virtual base::Task<> Record(base::Task<> invocation) = 0;
  virtual void RecordError(std::string errorMessage) = 0;
};

}  // namespace interfaces
