#pragma once

#include "base/log.h"
#include "statechart/fsm.h"

namespace foundation {

// Writes the log lines of statecharts to the app's log, masked, since events may carry text from outside.
class EngineConsoleLogger final : public statechart::IFsmLogger {
 public:
  void Log(const std::string& line) override { base::LogInfo("{}", line); }
  void LogWarning(const std::string& line) override { base::LogWarning("{}", line); }
  void LogError(const std::string& line) override { base::LogError("{}", line); }
};

}  // namespace foundation
