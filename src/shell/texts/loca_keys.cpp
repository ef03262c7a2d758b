#include "shell/texts/loca_keys.h"

#include "shell/texts/text_format.h"

namespace shell {

std::string LocaKeyHelper::GetItemIconAmountText(const std::string& itemId, int amount) {
  return GetIconFontText(itemId) + GetFormattedNumber(amount);
}

std::string LocaKeyHelper::GetAmountItemIconText(const std::string& itemId, int amount) {
  return GetFormattedNumber(amount) + GetIconFontText(itemId);
}

std::string LocaKeyHelper::GetItemIconAmountText(const std::string& itemId, float amount) {
  return GetIconFontText(itemId) + GetFormattedDecimal(amount);
}

std::string LocaKeyHelper::GetAmountItemIconText(const std::string& itemId, float amount) {
  return GetFormattedDecimal(amount) + GetIconFontText(itemId);
}

std::string LocaKeyHelper::GetTableNameKey(const std::string& tableGroupId, const std::string& tableId) {
  const bool hasOneName = tableGroupId == "Tutorial" || tableGroupId == "CentSkat";
  return "TableName." + (hasOneName ? tableGroupId : tableId);
}

}  // namespace shell
