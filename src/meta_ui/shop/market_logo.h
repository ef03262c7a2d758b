#pragma once

#include <string>
#include <vector>

#include "engine/views/parts.h"
#include "engine/widgets/image.h"
#include "foundation/ui_presenter.h"
#include "interfaces/market_service.h"

namespace meta_ui {

// The app's logo in the player's market, or the first of the list if that market has none of its own.
//   <MarketLogoSwitcher logos="germany shell/logo_skat france shell/logo_tarot">
class MarketLogoSwitcher final : public foundation::UiChildPresenter {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  struct LogoMarketConfig {
    std::string MarketId;
    std::string LogoSprite;
  };

  void OnFirstFrame() override { Refresh(); }
  void OnBeforeOpen() override { Refresh(); }
  // Only the first call counts: the logo stays for as long as the view lives.
  void Refresh();

  std::vector<LogoMarketConfig> LogosByMarket;
  bool isInitialized = false;
  engine::Child<engine::Image> LogoImage;
  base::Inject<interfaces::IMarketService> marketService;
  BOOST_DESCRIBE_CLASS(MarketLogoSwitcher, (foundation::UiChildPresenter), (), (), (LogoImage))
};

}  // namespace meta_ui
