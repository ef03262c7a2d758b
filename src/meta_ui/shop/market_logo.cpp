#include "meta_ui/shop/market_logo.h"

#include <sstream>

#include "base/collections.h"
#include "engine/views/attributes.h"

namespace meta_ui {

void MarketLogoSwitcher::Configure(engine::Attributes& attributes) {
  std::istringstream list{attributes.Text("logos")};
  for (LogoMarketConfig logo; list >> logo.MarketId >> logo.LogoSprite;) LogosByMarket.push_back(logo);
}

void MarketLogoSwitcher::Refresh() {
  if (std::exchange(isInitialized, true) || LogosByMarket.empty()) return;
  const auto* own = base::FindBy(LogosByMarket, &LogoMarketConfig::MarketId, marketService->Market());
  LogoImage->SetSprite((own ? *own : LogosByMarket.front()).LogoSprite);
}

}  // namespace meta_ui
