#pragma once

#include <map>

#include "shared/config/markets.h"

namespace games {

// For games that are played differently from country to country.
class CountryMarketDetector final : public shared::IMarketDetector {
 public:
  CountryMarketDetector(std::map<std::string, std::string> marketByCountry, std::vector<std::string> availableMarkets)
      : byCountry(std::move(marketByCountry)), markets(std::move(availableMarkets)) {}
  // Ignores case. A country without a market of its own gets the international one.
  std::string GetMarket(std::string_view countryCode) const override;
  std::vector<std::string> GetAvailableMarkets() const override { return markets; }

 private:
  std::map<std::string, std::string> byCountry;
  std::vector<std::string> markets;
};

}  // namespace games
