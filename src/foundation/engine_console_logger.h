#pragma once

#include "base/log.h"
#include "statechart/fsm.h"

namespace foundation {

// Writes the log lines of statecharts to the app's log. Events may carry text from outside, so control characters are
// replaced.
class EngineConsoleLogger final : public statechart::IFsmLogger {
 public:
  void Log(const std::string& line) override { base::LogInfo("{}", line); }
  void LogWarning(const std::string& line) override { base::LogWarning("{}", line); }
  void LogError(const std::string& line) override { base::LogError("{}", line); }
};

}  // namespace foundation
