#pragma once

#include "backend/config/feature_flags_service.h"
#include "base/container.h"
#include "interfaces/tables.h"
#include "interfaces/user_prefs.h"

namespace games {

// Keeps the rules that the player has chosen, on all his devices. A game says what there is to choose from.
class RuleSetService : public interfaces::IRuleSetService {
 public:
  std::string GetCurrentRuleSet(const std::string& categoryId, const std::string& defaultValue) const override;
  // Choosing the current rules again changes nothing.
  void SetRuleSet(const std::string& categoryId, const std::string& ruleSetId) override;

 protected:
  // Saves immediately, so that a crash loses nothing.
  void SaveChoice() { userPrefsService->Save().Forget(); }

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
};

// For games with tables for two, three or more players: also keeps the number that the player has chosen. It counts
// only as long as he can change it.
class CountedRuleSetService : public RuleSetService {
 public:
  int GetDefaultPlayerCount(const std::string&) const override { return UsualPlayerCount; }
  int GetCurrentPlayerCount(const std::string& categoryId) const override {
    return GetCurrentPlayerCount(categoryId, UsualPlayerCount);
  }
  int GetCurrentPlayerCount(const std::string& categoryId, int defaultValue) const override;
  void SetPlayerCount(const std::string& categoryId, int playerCount) override;
  std::string GetRulesetByFeatureFlag() const override { return ""; }
  std::optional<std::string> TryGetRulesetOption(const std::string&) const override { return {}; }

 protected:
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;

 private:
  static constexpr int UsualPlayerCount = 3;
};

}  // namespace games
