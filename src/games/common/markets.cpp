#include "games/common/markets.h"

#include <algorithm>
#include <cctype>

namespace games {

std::string CountryMarketDetector::GetMarket(std::string_view countryCode) const {
  std::string code{countryCode};
  std::transform(code.begin(), code.end(), code.begin(), [](unsigned char letter) { return std::tolower(letter); });
  const auto market = byCountry.find(code);
  return market == byCountry.end() ? shared::MarketIds::International : market->second;
}

}  // namespace games
