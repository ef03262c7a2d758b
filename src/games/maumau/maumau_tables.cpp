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
  const MauMauRules* rules = MauMauRuleSet::Find(ruleSetId);
  const bool isOffered = rules && (ruleSetId == MauMauRuleSet::CrazyEights || IsKnownMarket(market));
  return isOffered ? rules->DeckStyle : "";
}

std::vector<std::string> MauMauRuleSetService::GetAvailableDecksForRulesByMarket(const std::string& ruleSetId,
                                                                                 const std::string& market) const {
  const MauMauRules* rules = MauMauRuleSet::Find(ruleSetId);
  if (!rules || !IsKnownMarket(market)) return {};
  if (market == MarketIds::Germany || ruleSetId == MauMauRuleSet::German32) return {"Classic", "Modern", "Simplified"};
  return {"Modern", rules->DeckStyle};
}

}  // namespace maumau
