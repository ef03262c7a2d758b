#pragma once

#include "base/log.h"
#include "statechart/fsm.h"

namespace foundation {

// Writes what charts tell into the app's log.
class EngineConsoleLogger final : public statechart::IFsmLogger {
 public:
  void Log(const std::string& line) override { base::Log(base::LogLevel::Info, line); }
  void LogWarning(const std::string& line) override { base::Log(base::LogLevel::Warning, line); }
  void LogError(const std::string& line) override { base::Log(base::LogLevel::Error, line); }
};

}  // namespace foundation
