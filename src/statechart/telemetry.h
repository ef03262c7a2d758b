#pragma once

#include <fmt/format.h>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "statechart/fsm.h"
#include "statechart/vertex.h"

namespace statechart {

// Writes a chart's lines to its loggers, or to standard output if it has none. Lines above the level aren't formatted.
class FsmTelemetry final : public IFsmTelemetry {
 public:
  void SetLogLevel(int level) override { logLevel = level; }
  void SetLogCategory(std::string category) override;
  void AddLogger(std::shared_ptr<IFsmLogger> logger) override { loggers.push_back(std::move(logger)); }

  bool Writes(int level) const { return logLevel >= level; }

  template <class... Arguments>
  void Log(int level, fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    if (Writes(level)) Write(&IFsmLogger::Log, {}, fmt::format(format, std::forward<Arguments>(arguments)...));
  }
  template <class... Arguments>
  void LogWarning(int level, fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    if (Writes(level)) {
      Write(&IFsmLogger::LogWarning, "[ WARNING ] - ", fmt::format(format, std::forward<Arguments>(arguments)...));
    }
  }
  template <class... Arguments>
  void LogError(int level, fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    if (Writes(level)) {
      Write(&IFsmLogger::LogError, "[ ERROR ] - ", fmt::format(format, std::forward<Arguments>(arguments)...));
    }
  }

  // Also told of states that a vertex leaves again at once: only the log knows of those. Vertices are noted at any
  // level, so that the lists of states are complete when the level is raised later.
  void OnStateChange(Vertex& vertex, InnerState state) {
    if (logLevel >= 0 || !vertex.isKnown) [[unlikely]]
      NoteState(vertex, state);
  }
  // These write the states only if they have changed since the last line of the kind.
  void LogActiveStates() {
    if (Writes(3)) WriteActiveStates();
  }
  void LogDoingStates() {
    if (Writes(1)) WriteDoingStates();
  }
  void LogTriggerableStates() {
    if (Writes(3)) WriteTriggerableStates();
  }

 private:
  using States = std::vector<const Vertex*>;
  void NoteState(Vertex& vertex, InnerState state);
  void WriteActiveStates();
  void WriteDoingStates();
  void WriteTriggerableStates();
  template <class Condition>
  void WriteStates(std::string_view header, States& last, Condition condition);
  void Write(void (IFsmLogger::*method)(const std::string&), std::string_view mark, std::string_view message);

  int logLevel = -1;
  std::string prefix;
  std::vector<std::shared_ptr<IFsmLogger>> loggers;
  // In the order in which the vertices were first used.
  States known;
  States lastActive;
  States lastDoing;
  States lastTriggerable;
};

}  // namespace statechart
