#pragma once

#include "base/container.h"
#include "interfaces/tables.h"
#include "interfaces/user_prefs.h"

namespace games {

// Keeps the rules that the player has chosen, on all his devices. A game says what there is to choose from.
class RuleSetService : public interfaces::IRuleSetService {
 public:
  std::string GetCurrentRuleSet(const std::string& categoryId, const std::string& defaultValue) const override;
  // A choice that is made already changes nothing.
  void SetRuleSet(const std::string& categoryId, const std::string& ruleSetId) override;

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
};

}  // namespace games
