#include "games/common/rule_set_service.h"

namespace games {
namespace {

std::string KeyOf(const std::string& categoryId) {
  return "SelectedRuleSet" + categoryId;
}

std::string CountKeyOf(const std::string& categoryId) {
  return "SelectedPlayerCount" + categoryId;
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
  SaveChoice();
  messageBus->Publish(interfaces::RuleSetMessages::RuleSetUpdated{{}, ruleSetId});
}

int CountedRuleSetService::GetCurrentPlayerCount(const std::string& categoryId, int defaultValue) const {
  const auto* remote = userPrefsService->Remote();
  const bool canChoose = featureFlagsService->IsOn(backend::BaseFeatureFlags::PlayerCountTableSelectionEnabled);
  return remote && canChoose ? remote->GetInt(CountKeyOf(categoryId), defaultValue) : UsualPlayerCount;
}

void CountedRuleSetService::SetPlayerCount(const std::string& categoryId, int playerCount) {
  auto* remote = userPrefsService->Remote();
  if (!remote || GetCurrentPlayerCount(categoryId) == playerCount) return;
  remote->SetInt(CountKeyOf(categoryId), playerCount);
  SaveChoice();
  messageBus->Publish(interfaces::RuleSetMessages::PlayerCountUpdated{{}, playerCount});
}

}  // namespace games
