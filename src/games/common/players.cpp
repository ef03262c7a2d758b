#include "games/common/players.h"

namespace games {

PlayerRegionProvider::Regions PlayerRegionProvider::GetRegionsByMarket(const std::string& market) const {
  Regions regions = shared::PlayerRegions::Common();
  const auto found = byMarket.find(market);
  const Regions& own = found == byMarket.end() ? otherMarkets : found->second;
  regions.insert(regions.end(), own.begin(), own.end());
  return regions;
}

}  // namespace games
