#include "meta/shop/test_shop.h"

namespace meta {
namespace {

using interfaces::PurchaseFailureReason;
using interfaces::ShopReceipt;

class ShopServiceTest : public ShopTest {
 protected:
  base::Task<ShopReceipt> Buy(const std::string& pack) { return Shop().BuyPack(pack, "test"); }
};

TEST_F(ShopServiceTest, BooksWhatWasPaidForAndThenTells) {
  OpenShop();
  std::string callsBefore;
  Bus().Subscribe<interfaces::ShopMessages::PurchaseSuccessful>(
      *this, [&](const auto& message) { callsBefore = message.PackageId + " after " + Calls(); });
  const auto receipt = Buy("pack_shop_chips_1");
  EXPECT_EQ(blocker.count, 1);
  ReplyBooked();
  ReplyOffers();
  store.Pay("t1");
  ASSERT_TRUE(receipt.Result().Success);
  EXPECT_EQ(receipt.Result().CreditedItems.size(), 2u);
  EXPECT_NE(http.requests[0].Body.find(R"("TransactionId":"t1")"), std::string::npos) << http.requests[0].Body;
  EXPECT_EQ(callsBefore, "pack_shop_chips_1 after BuyPack RefreshOffers ");
  EXPECT_EQ(store.confirmed, std::vector<std::string>{"t1"});
  EXPECT_EQ(blocker.count, 0);
}

TEST_F(ShopServiceTest, SaysWhyNothingWasBought) {
  OpenShop();
  using Reason = PurchaseFailureReason;
  struct Case {
    Reason Reason;
    bool Canceled, GoodsFollow;
  };
  for (const auto& [reason, canceled, follow] : {Case{Reason::UserCancelled, true, false},
                                                 {Reason::DuplicateTransaction, false, true},
                                                 {Reason::PurchasingUnavailable, false, false}}) {
    const auto receipt = Buy("pack_shop_chips_1");
    store.listener->OnPurchaseFailed("shop_chips_1_t2", reason);
    EXPECT_FALSE(receipt.Result().Success);
    EXPECT_EQ(receipt.Result().ErrorMessage, "Unsuccessful in-app purchase");
    EXPECT_EQ(receipt.Result().Canceled, canceled) << base::NameOf(reason);
    EXPECT_EQ(receipt.Result().GoodsFollow, follow) << base::NameOf(reason);
  }
  EXPECT_EQ(Buy("pack_free_chips_video").Result().ErrorMessage, "Unsuccessful video ad view");
  const int blocked = blocker.shown;
  EXPECT_EQ(Buy("nothing").Result().ErrorMessage, "Unsupported pack ID 'nothing'");
  EXPECT_EQ(blocker.shown, blocked);
  EXPECT_EQ(blocker.count, 0);
  EXPECT_TRUE(http.requests.empty());
}

TEST_F(ShopServiceTest, APaymentThatIsNotBookedIsNeverCalledAFailure) {
  OpenShop();
  const auto receipt = Buy("pack_shop_chips_1");
  ReplyRefused();
  store.Pay("t1");
  EXPECT_FALSE(receipt.Result().Success);
  EXPECT_TRUE(receipt.Result().GoodsFollow);
  EXPECT_TRUE(store.confirmed.empty());

  ReplyBooked();
  ReplyOffers();
  int ends = 0;
  Offers().CheckPendingPurchases([&] { ++ends; });
  EXPECT_EQ(store.confirmed, std::vector<std::string>{"t1"});
  ASSERT_EQ(views.opened, std::vector<std::string>{"PurchaseSuccessPopup"});
  EXPECT_EQ(ends, 0);
  views.UiClosed.Raise(Catalog().PurchaseSuccessPopup, interfaces::UiCanvasList::ForegroundScreens);
  EXPECT_EQ(ends, 1);
}

TEST_F(ShopServiceTest, WhatGoesWrongAfterTheBookingDoesNotUndoIt) {
  flags.Values = {{backend::BaseFeatureFlags::VipSystemEnabled, false}};
  OpenShop();
  Bus().Subscribe<interfaces::ShopMessages::PurchaseSuccessful>(*this, [](const auto&) { throw base::Error("lost"); });
  const auto receipt = Buy("pack_shop_chips_1");
  ReplyBooked();
  // No answer is prepared for the offers: that call throws.
  store.Pay("t1");
  EXPECT_TRUE(receipt.Result().Success);
  EXPECT_EQ(receipt.Result().CreditedItems.size(), 1u) << "nobody hears of VIP points while there is no VIP";
}

TEST_F(ShopServiceTest, WhatCostsNoMoneyNeedsNoStore) {
  OpenShop();
  ReplyRefused();
  const auto receipt = Buy("pack_sticker_1").Result();
  EXPECT_EQ(receipt.ErrorMessage, "refused");
  EXPECT_EQ(receipt.DropTableIndexResult, -1);
  EXPECT_FALSE(receipt.GoodsFollow);
  EXPECT_EQ(http.requests[0].Body.find("TransactionId"), std::string::npos);
  EXPECT_TRUE(store.orders.empty());
  EXPECT_FALSE(Shop().GetMetadata("pack_sticker_1").Result());
}

}  // namespace
}  // namespace meta
