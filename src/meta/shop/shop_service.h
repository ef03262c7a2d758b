#pragma once

#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "backend/functions/meta_game_functions.h"
#include "base/container.h"
#include "foundation/message_bus.h"
#include "interfaces/ads.h"
#include "interfaces/interaction_block_service.h"
#include "interfaces/offers.h"
#include "interfaces/shop.h"
#include "meta/shop/in_app_purchase_service.h"

namespace meta {

class ShopService final : public interfaces::IShopService, public base::Owner {
 public:
  void Start() override { inAppPurchaseService->Connect(); }
  base::Task<interfaces::ShopReceipt> BuyPack(std::string packId, std::string buyTrigger) override;
  base::Task<interfaces::ShopReceipt> BookPayment(shared::PendingPurchaseInfo payment) override;
  base::Task<std::optional<interfaces::ProductMetadata>> GetMetadata(std::string packId) override;
  shared::Store GetCurrentStore() const override { return shared::Store::Google; }

 private:
  const shared::PackDefinition* FindPack(const std::string& packId) const;
  // Takes the price, then has the pack booked.
  base::Task<interfaces::ShopReceipt> Pay(shared::PackDefinition pack, std::string buyTrigger);
  base::Task<interfaces::InAppPurchaseResult> MakeInAppPurchase(shared::PackDefinition pack, std::string buyTrigger);
  // `transactionId` is empty if nothing was paid in the store.
  base::Task<interfaces::ShopReceipt> Book(std::string packId, std::string transactionId, std::string buyTrigger);
  // Never fails: the pack is already booked, whatever fails here.
  base::Task<> AnnouncePurchase(std::string packId, bool costsMoney);

  base::Inject<backend::ConfigService> configService;
  base::Inject<InAppPurchaseService> inAppPurchaseService;
  base::Inject<interfaces::IAdMobIntegrationService> adMobIntegrationService;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<interfaces::IInteractionBlockService> interactionBlockService;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
};

}  // namespace meta
