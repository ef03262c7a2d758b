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

// Options such as "--seed 3". `options` holds the defaults; a flag is "no" until it is given, then "yes".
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

// Reads the first seat's new steps one by one, and writes them to a file if one is given.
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
