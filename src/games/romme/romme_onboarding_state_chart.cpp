#include "games/romme/romme_onboarding_state_chart.h"

#include "shared/config/markets.h"

namespace romme {

void RommeOnboardingStateChart::PrepareFirstGame(std::map<std::string, std::string>& ticketData) {
  const std::string market = marketService->Market();
  if (market == shared::MarketIds::France || market == shared::MarketIds::International)
    cardSpritesService->SetCurrentValues("", "", interfaces::DeckColorType::TwoColors);
  if (featureFlagsService->IsOn(backend::RommeFeatureFlags::Ftue))
    ticketData[shared::TicketDataConstants::FtueKey] = "true";
}

}  // namespace romme
