#include "meta/market_service.h"

#include <algorithm>

#include "base/log.h"

namespace meta {

std::string RegionOfCulture(const std::string& culture) {
  const std::size_t separator = culture.find_first_of("_-");
  std::string region = separator == std::string::npos ? "" : culture.substr(separator + 1, 2);
  std::transform(region.begin(), region.end(), region.begin(),
                 [](char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; });
  return region.size() == 2 ? region : "";
}

void MarketService::Initialize() {
  const std::string region = RegionOfCulture(culture);
  if (region.empty()) {
    base::LogWarning("Could not determine market from culture {}. Falling back to international.", culture);
    return;
  }
  SetMarket(marketDetector->GetMarket(region));
}

}  // namespace meta
