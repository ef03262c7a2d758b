#pragma once

#include "interfaces/offers.h"
#include "meta/crm_service.h"

namespace meta {

// Greets players in the lobby with what concerns them, one popup after the other. Then it introduces one feature that
// they have unlocked, or advertises an offer.
class HomeScreenCrmService : public CrmService {
 public:
  using Check = base::Task<bool> (CrmService::*)();

  HomeScreenCrmService()
      : HomeScreenCrmService({&CrmService::CheckRateMe, &CrmService::CheckWelcomeGift,
                              &CrmService::CheckForceEnterPlayerName, &CrmService::CheckPersonalizedAdConsent}) {}

 protected:
  // For a game that asks in another order.
  explicit HomeScreenCrmService(std::vector<Check> checksInOrder) : checks(std::move(checksInOrder)) {}

  // Stops at the first that was shown.
  virtual base::Task<bool> CheckHomeScreenOnboardings();

 private:
  base::Task<> ShowHomeScreenPrompts() final;
  shared::TicketData GetFirstTable() const;

  std::vector<Check> checks;
  base::Inject<interfaces::IOfferInterstitialService> offerInterstitialService;
};

}  // namespace meta
