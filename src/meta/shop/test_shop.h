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
  void Connect(std::vector<std::string> productIds, platform::IStoreListener& storeListener) override {
    ++connections;
    products = {productIds.begin(), productIds.end()};
    listener = &storeListener;
  }
  base::Task<> AddProducts(std::vector<std::string> productIds) override {
    products.insert(productIds.begin(), productIds.end());
    return base::Task<>::Done();
  }
  std::optional<interfaces::ProductMetadata> FindProduct(const std::string& productId) const override {
    if (!products.contains(productId)) return std::nullopt;
    return interfaces::ProductMetadata{
        .LocalizedPriceString = "1,99 €", .IsoCurrencyCode = "EUR", .LocalizedPrice = 1.99};
  }
  void Buy(platform::StoreOrder order) override { orders.push_back(std::move(order)); }
  void Confirm(const std::string& transactionId) override { confirmed.push_back(transactionId); }

  void Pay(const std::string& transactionId) { listener->OnPaid({orders.back(), transactionId}); }

  platform::IStoreListener* listener = nullptr;
  int connections = 0;
  std::set<std::string> products;
  std::vector<platform::StoreOrder> orders;
  std::vector<std::string> confirmed;
};

class NoVideos final : public interfaces::IAdMobIntegrationService {
 public:
  void Init() override {}
  base::Task<interfaces::RewardedAdViewResult> ShowRewardedAd(std::string) override {
    return base::Task<interfaces::RewardedAdViewResult>::FromResult(interfaces::RewardedAdViewResult::Canceled);
  }
  bool IsAdAvailable(const std::string&) const override { return false; }
  int GetDailyAdViewCount(const std::string&) const override { return 0; }
  void TryShowConsentFlow(std::function<void()>) override {}
  void ShowPrivacyOptionsForm() override {}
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
  ShopTest() {
    std::ofstream(viewFolder / "PurchaseSuccessPopup.xml") << "<View/>";
    flags.Values = {{backend::BaseFeatureFlags::VipSystemEnabled, true}};
    container.Instance<ScriptedStore, platform::IDeviceStore>(store);
    container.Instance<SetTimers, interfaces::ITimerService>(timers);
    container.Single<NoVideos, interfaces::IAdMobIntegrationService>();
    container.Single<statechart::FsmDomain, statechart::IFsmDomain>();
    container.Single<interfaces::UiOfferCatalog>();
    container.Single<InventoryService, interfaces::IInventoryService>();
    container.Single<InAppPurchaseService>();
    container.Single<ShopService, interfaces::IShopService>();
    container.Single<OffersService, interfaces::IOffersService>();
    container.Single<OffersInterstitialService, interfaces::IOfferInterstitialService>();
  }

  void OpenShop() {
    Start();
    Deliver(shared::PublicProfile{.Level = 5});
    Deliver(shared::PrivateProfile{});
    Shop().Initialize();
    store.listener->OnConnected();
  }
  interfaces::IShopService& Shop() { return container.Get<interfaces::IShopService>(); }
  interfaces::IOffersService& Offers() { return container.Get<interfaces::IOffersService>(); }
  interfaces::UiCatalog& Catalog() { return container.Get<interfaces::UiCatalog>(); }

  // What the service answers to the next calls, in their order.
  void ReplyBooked() {
    http.Reply(200, R"({"Payload":"{\"DropTableIndexResult\":-1,\"CreditedItems\":[)"
                    R"({\"Id\":\"item_sc\",\"Amount\":5000},{\"Id\":\"item_vip\",\"Amount\":20}]}"})");
  }
  void ReplyOffers(const std::vector<shared::RunningOffer>& offers = {}) {
    using Reply = shared::MetaGameRequests::RefreshOffers::ResponsePayload;
    shared::BackendResponseInternal envelope;
    envelope.Payload = base::ToJson(Reply{offers, {}});
    http.Reply(200, base::ToJson(envelope));
  }
  void ReplyRefused() { http.Reply(200, R"({"ErrorCode":6,"ErrorText":"refused"})"); }
  // The functions that were called, without their addresses.
  std::string Calls() const {
    std::string calls;
    for (const auto& request : http.requests) calls += request.Url.substr(request.Url.rfind('/') + 1) + ' ';
    return calls;
  }

  ScriptedStore store;
  SetTimers timers;
};

}  // namespace meta
