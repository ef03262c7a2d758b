#pragma once

#include "backend/functions/meta_game_functions.h"
#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/offers.h"
#include "interfaces/player_profile.h"
#include "interfaces/ui_offer_catalog.h"

namespace meta {

class OffersInterstitialService final : public interfaces::IOfferInterstitialService, public base::Owner {
 public:
  base::Task<bool> CheckInterstitialsByTriggerPoint(std::string triggerPoint, int maxInterstitials) override;
  void RefreshInterstitialHistory(History entries) override;
  base::Task<> ShowInterstitial(shared::OfferInterstitial interstitial, shared::RunningOffer offer) override;

 private:
  // The first popup of the offer that may be shown now; null when there is none.
  const shared::OfferInterstitial* Choose(const shared::RunningOffer& offer, const std::string& triggerPoint) const;
  bool MayShow(const shared::OfferInterstitial& interstitial, const shared::InterstitialHistoryEntry& history) const;
  base::Task<> LogInterstitial(std::string key);

  // By offer and popup.
  History interstitialHistory;

  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiOfferCatalog> uiOfferCatalog;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace meta
