#pragma once

#include "interfaces/ads.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "interfaces/ui_offer_catalog.h"
#include "meta/inventory_service.h"
#include "meta/shop/in_app_purchase_service.h"
#include "meta/shop/offers_interstitial_service.h"
#include "meta/shop/offers_service.h"
#include "meta/shop/shop_service.h"
#include "meta/test_surroundings.h"
#include "statechart/fsm_domain.h"

namespace meta {

// A store that answers when the test says so.
class ScriptedStore final : public platform::IDeviceStore {
 public:
  void Connect(std::vector<std::string> productIds, platform::IStoreListener& storeListener) override;
  base::Task<> AddProducts(std::vector<std::string> productIds) override;
  std::optional<interfaces::ProductMetadata> FindProduct(const std::string& productId) const override;
  void Buy(platform::StoreOrder order) override { orders.push_back(std::move(order)); }
  void Confirm(const std::string& transactionId) override { confirmed.push_back(transactionId); }

  void Pay(const std::string& transactionId) { listener->OnPaid({orders.back(), transactionId}); }

  platform::IStoreListener* listener = nullptr;
  int connections = 0;
  std::set<std::string> products;
  std::vector<platform::StoreOrder> orders;
  std::vector<std::string> confirmed;
};

class SetTimers final : public interfaces::ITimerService {
 public:
  base::Task<> TimerStartListen() override { return base::Task<>::Done(); }
  void TimerStopListen() override {}
  const interfaces::TimerMap& TimerDict() const override { return timers; }
  std::optional<shared::TimerVO> TryGetTimer(const std::string&) const override { return {}; }
  bool IsTimerRunning(const std::string& timerId) const override { return running == timerId; }

  interfaces::TimerMap timers;
  std::string running;
};

// The real shop and offers of a signed-in player. The test plays the store of the device, and the service.
class ShopTest : public PlayerTest {
 protected:
  ShopTest();

  void OpenShop();
  interfaces::IShopService& Shop() { return container.Get<interfaces::IShopService>(); }
  interfaces::IOffersService& Offers() { return container.Get<interfaces::IOffersService>(); }
  interfaces::UiCatalog& Catalog() { return container.Get<interfaces::UiCatalog>(); }

  // What the service answers to the next calls, in their order.
  void ReplyBooked();
  void ReplyOffers(const std::vector<shared::RunningOffer>& offers = {});
  void ReplyRefused();
  // The names of the functions that were called.
  std::string Calls() const;

  ScriptedStore store;
  SetTimers timers;
};

}  // namespace meta
