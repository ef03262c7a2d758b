#include "games/common/rule_set_service.h"

namespace games {
namespace {

std::string KeyOf(const std::string& categoryId) {
  return "SelectedRuleSet" + categoryId;
}

}  // namespace

std::string RuleSetService::GetCurrentRuleSet(const std::string& categoryId, const std::string& defaultValue) const {
  const auto* remote = userPrefsService->Remote();
  return remote ? remote->GetString(KeyOf(categoryId), defaultValue) : defaultValue;
}

void RuleSetService::SetRuleSet(const std::string& categoryId, const std::string& ruleSetId) {
  auto* remote = userPrefsService->Remote();
  if (!remote || remote->GetString(KeyOf(categoryId)) == ruleSetId) return;
  remote->SetString(KeyOf(categoryId), ruleSetId);
  messageBus->Publish(interfaces::RuleSetMessages::RuleSetUpdated{{}, ruleSetId});
}

}  // namespace games
