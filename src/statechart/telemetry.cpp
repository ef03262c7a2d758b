#include "statechart/telemetry.h"

#include <cstdio>

#include "statechart/vertex.h"

namespace statechart {

void FsmTelemetry::SetLogCategory(std::string category) {
  prefix = category.empty() ? std::string{} : "[ " + category + " ] ";
}

void FsmTelemetry::Write(void (IFsmLogger::*method)(const std::string&), std::string_view mark,
                         std::string_view message) {
  const std::string line = fmt::format("{}{}{}", prefix, mark, message);
  if (loggers.empty()) fmt::print("{}\n", line);
  for (const auto& logger : loggers) (logger.get()->*method)(line);
}

void FsmTelemetry::NoteState(Vertex& vertex, InnerState state) {
  if (!vertex.isKnown) {
    vertex.isKnown = true;
    known.push_back(&vertex);
  }
  if (Writes(6)) Log(6, "[ VERTEX STATE CHANGE ] [ {} ] {}", vertex.name, base::NameOf(state));
}

template <class Condition>
void FsmTelemetry::WriteStates(std::string_view header, States& last, Condition condition) {
  States now;
  for (const Vertex* vertex : known) {
    if (condition(vertex->GetInnerState())) now.push_back(vertex);
  }
  if (now == last) return;
  last = std::move(now);
  if (!Writes(4)) return;
  std::string names;
  for (const Vertex* vertex : last) names += (names.empty() ? "" : "', '") + vertex->ToString();
  Log(4, "{}'{}'", header, names);
}

void FsmTelemetry::WriteActiveStates() {
  WriteStates("[ ACTIVE STATES ] ", lastActive, [](InnerState state) { return state != InnerState::Inactive; });
}

void FsmTelemetry::WriteDoingStates() {
  WriteStates("[ DOING STATES ] ", lastDoing, [](InnerState state) { return state == InnerState::Doing; });
}

void FsmTelemetry::WriteTriggerableStates() {
  WriteStates("[ TRIGGERABLE STATES ] ", lastTriggerable,
              [](InnerState state) { return state == InnerState::WaitingCompletion; });
}

}  // namespace statechart
