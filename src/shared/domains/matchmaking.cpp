#include "shared/domains/matchmaking.h"

#include <algorithm>
#include <cctype>

#include "base/error.h"
#include "base/log.h"
#include "base/text.h"

namespace shared {

// For the log, so texts from outside are masked.
std::string TicketData::ToText() const {
  using base::MaskControls;
  std::string text = "TicketData TableGroupId: " + MaskControls(TableGroupId) + " TableId: " + MaskControls(TableId);
  text += " Data: ";
  bool isFirst = true;
  for (const auto& [key, value] : Data) {
    if (!std::exchange(isFirst, false)) text += '\n';
    text += '[' + MaskControls(key) + ", " + MaskControls(value) + ']';
  }
  return text;
}

std::optional<bool> TicketDataHelper::TryGetTicketDataBool(const Data& data, const std::string& key) {
  const auto found = data.find(key);
  if (found == data.end()) return std::nullopt;
  constexpr std::string_view yes = "true";
  return std::equal(found->second.begin(), found->second.end(), yes.begin(), yes.end(),
                    [](unsigned char letter, char wanted) { return std::tolower(letter) == wanted; });
}

bool TicketDataHelper::GetTicketDataBool(const Data& data, const std::string& key, bool defaultValue) {
  return TryGetTicketDataBool(data, key).value_or(defaultValue);
}

std::optional<int> TicketDataHelper::TryGetTicketDataInt(const Data& data, const std::string& key) {
  const auto found = data.find(key);
  if (found == data.end()) return std::nullopt;
  const auto number = base::ReadNumber<int>(found->second);
  if (!number) throw base::Error("Ticket option " + key + " is not a whole number");
  return number;
}

int TicketDataHelper::GetTicketDataInt(const Data& data, const std::string& key, int defaultValue) {
  return TryGetTicketDataInt(data, key).value_or(defaultValue);
}

std::string TicketDataHelper::GetTicketDataString(const Data& data, const std::string& key,
                                                  const std::string& defaultValue) {
  const auto found = data.find(key);
  return found == data.end() ? defaultValue : found->second;
}

bool TicketDataHelper::MayPlayAgain(const Data& data) {
  return GetTicketDataBool(data, TicketDataConstants::RematchAllowedKey, true) &&
         !data.contains(TicketDataConstants::TournamentIdKey);
}

}  // namespace shared
