#pragma once

#include "games/common/onboarding_state_chart.h"
#include "interfaces/card_sprites.h"
#include "interfaces/market_service.h"

namespace romme {

// New players of Romme are asked nothing: their first match teaches them the game.
class RommeOnboardingStateChart final : public games::OnboardingStateChart {
  void PrepareFirstGame(std::map<std::string, std::string>& ticketData) override;

  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::IMarketService> marketService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
};

}  // namespace romme
