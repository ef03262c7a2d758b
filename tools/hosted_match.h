#pragma once

#include <fmt/format.h>
#include <fstream>
#include <map>

#include "base/error.h"
#include "service/hub/stepped_table.h"

// Matches in the terminal: played by the service's own host, as fast as they can be.
namespace tools {

inline const std::string& NameOf(int seat) {
  static const std::vector<std::string> names{"Anna", "Ben", "Carla", "Dana", "Emil"};
  return names.at(static_cast<std::size_t>(seat));
}

// "--seed 3" and the like, with what holds otherwise; the value of a flag is "yes".
using Options = std::map<std::string, std::string>;
inline Options ReadOptions(int count, char** arguments, Options options) {
  for (int index = 1; index < count; ++index) {
    const auto option = options.find(arguments[index]);
    if (option == options.end()) throw std::invalid_argument(arguments[index]);
    if (option->second == "no") {
      option->second = "yes";
    } else if (++index < count) {
      option->second = arguments[index];
    }
  }
  return options;
}

// Takes what the first seat has got since the last time, and writes it down if it is asked to.
class StepReader {
 public:
  StepReader(const service::SteppedTable& playedTable, const std::string& recordFile) : table(playedTable) {
    if (recordFile.empty()) return;
    record.open(recordFile);
    if (!record) throw base::Error("Can't write " + recordFile);
  }

  const rules::CoreGameStep* Next() {
    const auto& steps = table.steps.front();
    if (taken == steps.size()) return nullptr;
    const rules::CoreGameStep& step = steps[taken++];
    if (record.is_open())
      record << base::ToJson(step, rules::CoreGameConstants::JsonSerializerSettingsForHistory) << "\n";
    return &step;
  }

 private:
  const service::SteppedTable& table;
  std::ofstream record;
  std::size_t taken = 0;
};

}  // namespace tools
