#pragma once

#include "games/skat/cent_skat_service.h"
#include "meta/home_screen_crm_service.h"

namespace skat {

// Shows the welcome gift first, and asks for a rating later. Cent Skat is the last feature that it introduces.
class SkatCrmService final : public meta::HomeScreenCrmService {
 public:
  SkatCrmService()
      : HomeScreenCrmService({&CrmService::CheckWelcomeGift, &CrmService::CheckForceEnterPlayerName,
                              &CrmService::CheckRateMe, &CrmService::CheckPersonalizedAdConsent}) {}

 private:
  base::Task<bool> CheckHomeScreenOnboardings() override;
  base::Task<bool> CheckCentSkatOnboarding();

  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<CentSkatService> centSkatService;
};

}  // namespace skat
