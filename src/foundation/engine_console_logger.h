#pragma once

#include "base/log.h"
#include "statechart/fsm.h"

namespace foundation {

// Writes what charts tell into the app's log. Events may bring texts of others along.
class EngineConsoleLogger final : public statechart::IFsmLogger {
 public:
  void Log(const std::string& line) override { base::LogInfo("{}", line); }
  void LogWarning(const std::string& line) override { base::LogWarning("{}", line); }
  void LogError(const std::string& line) override { base::LogError("{}", line); }
};

}  // namespace foundation
