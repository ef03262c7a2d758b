#include "meta/shop/test_shop.h"

namespace meta {
namespace {

using interfaces::PurchaseFailureReason;

class InAppPurchaseTest : public ShopTest {
 protected:
  void StartService() {
    Start();
    Deliver(shared::PrivateProfile{});
    Purchases().Connect();
  }
  InAppPurchaseService& Purchases() { return container.Get<InAppPurchaseService>(); }
  auto Buy(const std::string& pack) {
    return Purchases().Purchase(*container.Get<interfaces::IEcoScalingService>().GetScaledPackDefinition(pack), "test");
  }
};

TEST_F(InAppPurchaseTest, AskedTooEarlyItWaitsForTheStore) {
  StartService();
  const auto purchase = Buy("pack_shop_chips_1");
  const auto price = Purchases().GetMetadata("shop_chips_1_t2");
  store.listener->OnConnectionFailed("asleep");
  EXPECT_EQ(store.connections, 1);
  Step(1.1);
  EXPECT_EQ(store.connections, 2);
  EXPECT_FALSE(price.IsDone());
  store.listener->OnConnected();
  EXPECT_EQ(price.Result().LocalizedPriceString, "1,99 €");
  ASSERT_EQ(store.orders.size(), 1u);
  store.Pay("t1");
  EXPECT_EQ(purchase.Result().TransactionId, "t1");
}

TEST_F(InAppPurchaseTest, AStoreOutOfReachFailsWhoWaitsAndWhoComesLater) {
  StartService();
  const auto early = Buy("pack_shop_chips_1");
  for (int attempt = 1; attempt <= InAppPurchaseService::MostConnections; ++attempt) {
    EXPECT_EQ(store.connections, attempt);
    store.listener->OnConnectionFailed("gone");
    Step(1.1);
  }
  EXPECT_EQ(store.connections, InAppPurchaseService::MostConnections);
  EXPECT_THROW(early.Result(), base::Error);
  EXPECT_THROW(Purchases().GetMetadata("shop_chips_1_t2").Result(), base::Error);
}

TEST_F(InAppPurchaseTest, TwoWhoBuyTheSameShareOnePayment) {
  StartService();
  store.listener->OnConnected();
  const auto first = Buy("pack_shop_chips_1");
  const auto second = Buy("pack_shop_chips_1");
  const auto other = Buy("pack_shop_chips_2");
  EXPECT_EQ(store.orders.size(), 2u);
  store.listener->OnPurchaseFailed("shop_chips_1_t2", PurchaseFailureReason::UserCancelled);
  EXPECT_EQ(first.Result().FailureReason, PurchaseFailureReason::UserCancelled);
  EXPECT_EQ(second.Result().FailureReason, PurchaseFailureReason::UserCancelled);
  EXPECT_FALSE(other.IsDone());
  Buy("pack_shop_chips_1").Forget();
  EXPECT_EQ(store.orders.size(), 3u) << "a cancelled purchase can be tried again";
}

TEST_F(InAppPurchaseTest, APaymentStaysOpenUntilItsGoodsAreBooked) {
  StartService();
  store.listener->OnConnected();
  Buy("pack_shop_chips_1").Forget();
  store.Pay("t1");
  EXPECT_TRUE(Purchases().GetUnbookedPurchases().empty()) << "its buyer is at it";
  Purchases().FinishBooking("t1", false);
  ASSERT_EQ(Purchases().GetUnbookedPurchases().size(), 1u);
  EXPECT_EQ(Purchases().GetUnbookedPurchases()[0].PackageId, "pack_shop_chips_1");
  EXPECT_TRUE(store.confirmed.empty());
  EXPECT_TRUE(adverts.payments.empty());
  Purchases().FinishBooking("t1", true);
  Purchases().FinishBooking("t1", true);
  EXPECT_EQ(store.confirmed, std::vector<std::string>{"t1"});
  EXPECT_EQ(adverts.payments, std::vector<std::string>{"t1"});
  EXPECT_TRUE(Purchases().GetUnbookedPurchases().empty());
}

TEST_F(InAppPurchaseTest, APaymentOfAnEarlierRunIsFoundOnceWhoeverTellsOfIt) {
  StartService();
  int news = 0;
  Bus().Subscribe<interfaces::ShopMessages::UnbookedPurchaseFound>(*this, [&](const auto&) { ++news; });
  Deliver(shared::PrivateProfile{
      .PendingPurchases = {{"pack_shop_chips_1", "t1", "shop"}, {"pack_shop_chips_2", "t2", "shop"}}});
  // The store reports one of them later.
  store.listener->OnPaid({{"shop_chips_1_t2", "pack_shop_chips_1", "shop"}, "t1"});
  store.listener->OnConnected();
  EXPECT_EQ(news, 1);
  EXPECT_EQ(Purchases().GetUnbookedPurchases().size(), 2u);
  for (const char* transaction : {"t1", "t2"}) Purchases().FinishBooking(transaction, true);
  EXPECT_TRUE(Purchases().GetUnbookedPurchases().empty()) << "the profile doesn't know yet";
  // A payment that is already booked when the store reports it is closed at once.
  store.listener->OnPaid({{"shop_chips_2_t5", "pack_shop_chips_2", "shop"}, "t2"});
  EXPECT_EQ(store.confirmed, (std::vector<std::string>{"t1", "t2"}));
  EXPECT_TRUE(Purchases().GetUnbookedPurchases().empty());
}

TEST_F(InAppPurchaseTest, KnowsTheProductsOfTheLatestDesign) {
  StartService();
  store.listener->OnConnected();
  EXPECT_EQ(Purchases().GetMetadata("news_t1").Result().LocalizedPriceString, "error");
  Design({{container.Get<backend::ConfigService>().Values().Packs.Id,
           R"([{"Id":"news","DebitRealMoneyPack":"news_t1"}])"}});
  EXPECT_EQ(Purchases().GetMetadata("news_t1").Result().LocalizedPriceString, "1,99 €");
}

TEST_F(InAppPurchaseTest, AFailedChartStartsAgainAndConnectsWhileItsBudgetLasts) {
  StartService();
  store.listener->OnConnected();
  const auto waiting = Buy("pack_shop_chips_1");
  const auto fail = [&] {
    EXPECT_THROW(store.listener->OnPurchaseFailed("", PurchaseFailureReason::Unknown), base::Error);
  };
  for (int failures = 1; failures <= 3; ++failures) {
    fail();
    EXPECT_EQ(store.connections, 1 + failures);
    store.listener->OnConnected();
  }
  EXPECT_FALSE(waiting.IsDone()) << "the store may still answer";
  fail();
  EXPECT_EQ(store.connections, 4);
  EXPECT_FALSE(waiting.Result().Success);
  EXPECT_THROW(Buy("pack_shop_chips_2").Result(), base::Error);
}

}  // namespace
}  // namespace meta
