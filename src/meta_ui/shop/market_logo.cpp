#include "meta_ui/shop/market_logo.h"

#include <algorithm>
#include <sstream>

#include "engine/views/attributes.h"

namespace meta_ui {

void MarketLogoSwitcher::Configure(engine::Attributes& attributes) {
  std::istringstream list{attributes.Text("logos")};
  for (LogoMarketConfig logo; list >> logo.MarketId >> logo.LogoSprite;) LogosByMarket.push_back(logo);
}

void MarketLogoSwitcher::Refresh() {
  if (std::exchange(isInitialized, true) || LogosByMarket.empty()) return;
  const auto own =
      std::find_if(LogosByMarket.begin(), LogosByMarket.end(),
                   [market = marketService->Market()](const auto& logo) { return logo.MarketId == market; });
  LogoImage->SetSprite((own == LogosByMarket.end() ? LogosByMarket.front() : *own).LogoSprite);
}

}  // namespace meta_ui
