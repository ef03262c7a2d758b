#pragma once

#include <map>

#include "meta/player_avatar_service.h"
#include "shared/design/player_regions.h"

namespace games {

// Where the players of a market may come from, "none of these" included.
class PlayerRegionProvider final : public shared::IPlayerRegionProvider {
 public:
  using Regions = std::vector<std::string>;
  // `others` is for markets without a list of their own.
  explicit PlayerRegionProvider(Regions others, std::map<std::string, Regions> markets = {})
      : otherMarkets(std::move(others)), byMarket(std::move(markets)) {}
  Regions GetRegionsByMarket(const std::string& market) const override;

 private:
  Regions otherMarkets;
  std::map<std::string, Regions> byMarket;
};

}  // namespace games
