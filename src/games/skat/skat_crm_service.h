#pragma once

#include "games/skat/cent_skat_service.h"
#include "meta/home_screen_crm_service.h"

namespace skat {

// The gift comes first, the request to rate the app late; Cent-Skat is the last thing to open.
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
