#include "shared/domains/missions.h"

#include <algorithm>
#include <cmath>

#include "base/error.h"
#include "base/text.h"
#include "shared/design/amounts.h"

namespace shared {
namespace {

int ParseInt(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\f\v";
  std::string_view digits = text;
  digits.remove_prefix(std::min(digits.find_first_not_of(blanks), digits.size()));
  digits = digits.substr(0, digits.find_last_not_of(blanks) + 1);
  if (digits.size() > 1 && digits[0] == '+' && digits[1] != '-') digits.remove_prefix(1);
  const auto number = base::ReadNumber<int>(digits);
  if (!number) throw base::Error("Not a whole number: '" + std::string(text) + "'");
  return *number;
}

}  // namespace

bool MissionsExtensions::IsBarExpired(const MissionsProgress* missions, base::TimePoint now) {
  return missions && missions->CurrentSeasonProgress && now > missions->CurrentSeasonProgress->EndDate;
}

bool MissionsExtensions::IsDailyMissionsExpired(const MissionsProgress* missions, base::TimePoint now) {
  return missions && missions->CurrentSeasonProgress && now > missions->CurrentSeasonProgress->DailyTasksReset;
}

void MissionsExtensions::CountToObjective(MissionsTaskProgress& task, int amount) {
  task.ObjectiveCounter = std::min(task.Objective, AddAmounts(task.ObjectiveCounter, amount));
}

bool MissionsExtensions::HasPlayerLevelForThis(const MissionsTaskDefinition& definition, int playerLevel) {
  return playerLevel >= definition.MinLevel.value_or(playerLevel) &&
         playerLevel <= definition.MaxLevel.value_or(playerLevel);
}

int MissionsExtensions::ToInt(const base::FreeValue& value) {
  if (const auto* number = value.if_int64()) return static_cast<int>(*number);
  if (const auto* number = value.if_uint64()) return static_cast<int>(*number);
  if (const auto* number = value.if_double(); number && std::abs(*number) < 2147483648.0)
    return static_cast<int>(*number);
  if (const auto* text = value.if_string()) return ParseInt({text->data(), text->size()});
  throw base::Error("A parameter of a mission is no whole number");
}

}  // namespace shared
