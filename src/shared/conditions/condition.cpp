#include "shared/conditions/condition.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

#include "base/error.h"

namespace shared {
namespace {

// In the order of FunctionType.
constexpr std::array<std::string_view, 13> FunctionTexts{"",
                                                         "equals",
                                                         "does not equal",
                                                         "less than",
                                                         "less or equals",
                                                         "greater than",
                                                         "greater or equals",
                                                         "contains",
                                                         "does not contain",
                                                         "starts with",
                                                         "ends with",
                                                         "exists",
                                                         "does not exist"};

}  // namespace

void Condition::Upgrade(std::uint32_t version) {
  if (version != 0) return;
  const auto found = std::find(FunctionTexts.begin() + 1, FunctionTexts.end(), Function);
  if (found == FunctionTexts.end()) throw base::Error(fmt::format("Unknown function of a condition: '{}'", Function));
  FunctionType = static_cast<shared::FunctionType>(found - FunctionTexts.begin());
}

void Condition::Downgrade() {
  const auto index = static_cast<std::size_t>(FunctionType);
  if (index == 0 || index >= FunctionTexts.size()) {
    throw base::Error(fmt::format("Unknown function of a condition: {}", index));
  }
  Function = FunctionTexts[index];
}

}  // namespace shared
