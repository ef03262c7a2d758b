#include "shell/developer/console_feature_flags.h"

#include <sstream>

#include "base/log.h"

namespace shell {

ConsoleFeatureFlags::ConsoleFeatureFlags(std::string_view assignments) {
  std::istringstream stream{std::string{assignments}};
  for (std::string assignment; stream >> assignment;) {
    const std::size_t sign = assignment.find('=');
    const std::string state = sign == std::string::npos ? "" : assignment.substr(sign + 1);
    if (state == "on" || state == "off") {
      states[assignment.substr(0, sign)] = state == "on";
    } else {
      base::LogWarning("A feature flag is \"on\" or \"off\", not {}", assignment);
    }
  }
}

std::optional<bool> ConsoleFeatureFlags::Find(const std::string& flagId) const {
  const auto found = states.find(flagId);
  return found == states.end() ? std::nullopt : std::optional{found->second};
}

}  // namespace shell
