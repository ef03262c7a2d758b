#include "meta/shop/test_shop.h"

namespace meta {
namespace {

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

}  // namespace

void ScriptedStore::Connect(std::vector<std::string> productIds, platform::IStoreListener& storeListener) {
  ++connections;
  products = {productIds.begin(), productIds.end()};
  listener = &storeListener;
}

base::Task<> ScriptedStore::AddProducts(std::vector<std::string> productIds) {
  products.insert(productIds.begin(), productIds.end());
  return base::Task<>::Done();
}

std::optional<interfaces::ProductMetadata> ScriptedStore::FindProduct(const std::string& productId) const {
  if (!products.contains(productId)) return std::nullopt;
  return interfaces::ProductMetadata{
      .LocalizedPriceString = "1,99 €", .IsoCurrencyCode = "EUR", .LocalizedPrice = 1.99};
}

ShopTest::ShopTest() {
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

void ShopTest::OpenShop() {
  Start();
  Deliver(shared::PublicProfile{.Level = 5});
  Deliver(shared::PrivateProfile{});
  Shop().Start();
  store.listener->OnConnected();
}

void ShopTest::ReplyBooked() {
  http.Reply(200, R"({"Payload":"{\"DropTableIndexResult\":-1,\"CreditedItems\":[)"
                  R"({\"Id\":\"item_sc\",\"Amount\":5000},{\"Id\":\"item_vip\",\"Amount\":20}]}"})");
}

void ShopTest::ReplyOffers(const std::vector<shared::RunningOffer>& offers) {
  using Reply = shared::MetaGameRequests::RefreshOffers::ResponsePayload;
  shared::BackendResponseInternal envelope;
  envelope.Payload = base::ToJson(Reply{offers, {}});
  http.Reply(200, base::ToJson(envelope));
}

void ShopTest::ReplyRefused() {
  http.Reply(200, R"({"ErrorCode":6,"ErrorText":"refused"})");
}

std::string ShopTest::Calls() const {
  std::string calls;
  for (const auto& request : http.requests) calls += request.Url.substr(request.Url.rfind('/') + 1) + ' ';
  return calls;
}

}  // namespace meta
