#pragma once

#include "games/common/rule_set_service.h"
#include "interfaces/market_service.h"

namespace maumau {

// Whether this market has a choice of rules and decks.
bool IsKnownMarket(const std::string& market);

// Countries have their own favourites among the rules and the decks.
class MauMauRuleSetService final : public games::CountedRuleSetService {
 public:
  std::string GetDefaultRuleSetForTableGroupCategory(const std::string& categoryId) const override;
  std::string GetDefaultDeckForRuleSetByMarket(const std::string& ruleSetId, const std::string& market) const override;
  std::vector<std::string> GetAvailableDecksForRulesByMarket(const std::string& ruleSetId,
                                                             const std::string& market) const override;

 private:
  base::Inject<interfaces::IMarketService> marketService;
};

}  // namespace maumau
