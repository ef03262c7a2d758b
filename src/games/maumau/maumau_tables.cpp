#include "games/maumau/maumau_tables.h"

#include "rules/maumau/rule_set.h"
#include "shared/config/markets.h"
#include "shared/design/tables.h"

namespace maumau {

using shared::MarketIds;

bool IsKnownMarket(const std::string& market) {
  return market == MarketIds::International || market == MarketIds::Usa || market == MarketIds::Germany ||
         market == MarketIds::France;
}

std::string MauMauRuleSetService::GetDefaultRuleSetForTableGroupCategory(const std::string& categoryId) const {
  const bool isGerman = marketService->Market() == MarketIds::Germany;
  return isGerman && categoryId == shared::TableGroupCategoryIds::FixedEntry ? MauMauRuleSet::German32
                                                                             : MauMauRuleSet::CrazyEights;
}

std::string MauMauRuleSetService::GetDefaultDeckForRuleSetByMarket(const std::string& ruleSetId,
                                                                   const std::string& market) const {
  if (ruleSetId == MauMauRuleSet::CrazyEights) return "Simplified_Crazy8";
  if (!IsKnownMarket(market)) return "";
  return ruleSetId == MauMauRuleSet::German32 ? "Modern" : ruleSetId == MauMauRuleSet::German52 ? "Simplified" : "";
}

std::vector<std::string> MauMauRuleSetService::GetAvailableDecksForRulesByMarket(const std::string& ruleSetId,
                                                                                 const std::string& market) const {
  const bool isKnownRuleSet = ruleSetId == MauMauRuleSet::German32 || ruleSetId == MauMauRuleSet::German52 ||
                              ruleSetId == MauMauRuleSet::CrazyEights;
  if (!isKnownRuleSet || !IsKnownMarket(market)) return {};
  if (market == MarketIds::Germany || ruleSetId == MauMauRuleSet::German32) return {"Classic", "Modern", "Simplified"};
  return {"Modern", ruleSetId == MauMauRuleSet::German52 ? "Simplified" : "Simplified_Crazy8"};
}

}  // namespace maumau
