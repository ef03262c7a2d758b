#pragma once

#include <string>

#include "base/container.h"
#include "interfaces/game_config.h"
#include "interfaces/market_service.h"
#include "shared/config/markets.h"

namespace meta {

// The player's market: guessed from the device's region until the profile knows it.
class MarketService final : public interfaces::IMarketService {
 public:
  // "de_DE": the culture of the device.
  explicit MarketService(std::string deviceCulture) : culture(std::move(deviceCulture)) {}
  void Initialize();

  std::string Market() const override { return gameConfig->OverrideMarket.value_or(market); }
  void SetMarket(const std::string& newMarket) override {
    if (!newMarket.empty()) market = newMarket;
  }

 private:
  std::string culture;
  std::string market = shared::MarketIds::International;
  base::Inject<shared::IMarketDetector> marketDetector;
  base::Inject<interfaces::GameConfig> gameConfig;
};

// The two-letter region of a culture in lower case, "de" for "de_DE.UTF-8"; empty when it names none.
std::string RegionOfCulture(const std::string& culture);

}  // namespace meta
