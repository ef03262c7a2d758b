#pragma once

#include "backend/functions/meta_game_functions.h"
#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/inventory.h"
#include "interfaces/offers.h"
#include "interfaces/player_profile.h"
#include "interfaces/shop.h"
#include "interfaces/timers.h"
#include "meta/player_profile_service.h"
#include "meta/shop/in_app_purchase_service.h"
#include "shell/screens/popups.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// What a player reads after a failed purchase.
shell::AlertPopupUiData DescribeFailure(const interfaces::ShopReceipt& receipt, const shell::L10N& l10n);

class OffersService final : public interfaces::IOffersService, public base::Owner {
 public:
  void Initialize();

  base::Task<> RefreshOffers() override;
  base::Task<> BuyPackageWithResultFlow(shared::PackDefinition scaledPack, std::string buyTrigger) override;
  std::vector<shared::RunningOffer> GetAllRunningOffers() const override;
  std::vector<shared::RunningOfferPack> GetAllRunningOfferPacks() const override;
  std::vector<shared::RunningOffer> GetRunningOffersBySpot(const std::string& spot) const override;
  std::vector<shared::RunningOfferPack> GetRunningOfferPacksBySpot(const std::string& spot) const override;
  void CheckPendingPurchases(std::function<void()> onComplete) override;

 private:
  base::Task<> RefreshAfter(base::Task<> previous);
  // Drops offers that are over or that the player has outgrown. True if there were any.
  bool CheckRefreshOffers();
  base::Task<> RefreshExpiredOffers();
  void ShowPurchaseResult(const interfaces::ShopReceipt& receipt);
  base::Task<> BookPendingPurchases();
  // Ends when the player has seen what he got.
  base::Task<> BookPendingPurchase(shared::PendingPurchaseInfo payment);

  std::vector<shared::RunningOffer> runningOffers;
  base::Task<> latestRefresh = base::Task<>::Done();
  bool isRefreshingExpiredOffers = false;
  base::Task<> pendingPurchases = base::Task<>::Done();

  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<engine::ViewLoader> views;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IShopService> shopService;
  base::Inject<InAppPurchaseService> inAppPurchaseService;
  base::Inject<foundation::IMainThreadDispatcher> mainThreadDispatcher;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IOfferInterstitialService> offerInterstitialService;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace meta
