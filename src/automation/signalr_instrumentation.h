#pragma once

#include <vector>

#include "interfaces/signalr_instrumentation.h"

namespace automation {

// Records how long the calls of a match took, in milliseconds, and what went wrong with them.
class SignalRInstrumentation final : public interfaces::ISignalRInstrumentation, public base::Owner {
 public:
  const std::function<void()>& OnError() const override { return onError; }
  void SetOnError(std::function<void()> newOnError) override { onError = std::move(newOnError); }
  base::Task<> Record(base::Task<> invocation) override;
  void RecordError(std::string errorMessage) override;

  std::vector<int> Latencies;
  std::vector<std::exception_ptr> Exceptions;
  std::vector<std::string> ErrorMessages;

 private:
  base::Task<> Measure(base::Task<> invocation);
  void TellError() const {
    if (onError) onError();
  }

  std::function<void()> onError;
};

}  // namespace automation
