#include <gtest/gtest.h>

#include "base/file.h"
#include "driven_app.h"
#include "engine/test_stage.h"
#include "games/skat/skat_game.h"
#include "meta/shop/stand_in_store.h"

namespace {

class ShopTest : public testing::Test {
 protected:
  void Click(const std::string& node) {
    ASSERT_TRUE(app.WaitFor(node)) << node;
    app.Wait(0.8);
    app.Click(node);
  }
  void SavePicture(const std::string& name) { engine::SaveTestPicture(app.Screen(), name); }

  DrivenApp app{skat::SkatGame()};
};

TEST_F(ShopTest, WhatAPlayerBuysIsHisAndRaisesHisRank) {
  app.Start();
  ASSERT_TRUE(app.EnterLobby());
  const int before = app.Chips();
  Click(app.Sees("OfferButton") ? "OfferButton" : "NormalButton");
  ASSERT_TRUE(app.WaitFor("ShopTile_SingleChips"));
  app.Wait(1);
  SavePicture("shop_real");
  const auto buy = [&] {
    app.GetFinger().Tap(*app.Find("ShopTile_SingleChips").FindBelow("Button"));
    ASSERT_TRUE(app.WaitFor("ConfirmPopup"));
    app.Wait(0.5);
  };
  buy();
  Click("CancelButton");
  Click("OkButton");
  EXPECT_EQ(app.Chips(), before);
  app.Wait(0.8);

  buy();
  SavePicture("shop_real_question");
  Click("ConfirmButton");
  ASSERT_TRUE(app.WaitFor("PurchaseSuccessPopup"));
  app.Wait(2);
  SavePicture("shop_real_thanks");
  Click("CloseButton");
  app.Wait(2.5);
  SavePicture("shop_real_flight");
  ASSERT_TRUE(app.WaitFor("VipRankUpScreen"));
  app.Wait(2);
  SavePicture("shop_real_rank");
  EXPECT_EQ(app.Chips(), before + 550'000);
  Click("CloseButton");
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("VipRankUpScreen"); }));
  app.Wait(1);
  SavePicture("shop_real_after");
  EXPECT_TRUE(app.Sees("ShopScreen"));
}

TEST_F(ShopTest, AfterADamageTheNewAccountGetsWhatThePlayerHadPaidFor) {
  const std::string payments = app.folder + "/players/anna/skat/payments.json";
  const auto gold = [this] {
    return shared::ItemListExtensions::GetAmount(app.Get<interfaces::IInventoryService>().Inventory(),
                                                 shared::ItemConstants::HC);
  };
  app.Start();
  ASSERT_TRUE(app.EnterLobby());
  const int before = gold();
  meta::KeptPayment hers{{{"shop_gold_1_t2", "pack_shop_gold_1", "shop"}, "t1"},
                         app.Get<backend::IFirebaseService>().GetCurrentUserId()};
  meta::KeptPayment his = hers;
  his.TransactionId = "t2";
  his.PlayerId = "ben";
  app.app.reset();
  app.StopService();
  base::WritePrivateFile(payments, base::ToJson(std::vector{hers, his}));
  base::WritePrivateFile(app.folder + "/skt.db", "damaged");
  app.StartService();
  app.Start();
  Click("ReloadButton");
  ASSERT_TRUE(app.RunUntil([this] { return !app.Sees("ReloadButton"); }));
  ASSERT_TRUE(app.EnterLobby());
  ASSERT_TRUE(app.WaitFor("PurchaseSuccessPopup"));
  app.Wait(2);
  EXPECT_EQ(gold(), before + 20);
  EXPECT_EQ(base::ReadFile(payments), base::ToJson(std::vector{his}));
}

TEST_F(ShopTest, GiftsComeOnceAndThenTakeTheirTime) {
  app.Start();
  ASSERT_TRUE(app.EnterLobby());
  app.Wait(1);
  const int before = app.Chips();
  Click("FreeChipsTimerWidget/CollectButton");
  ASSERT_TRUE(app.WaitFor("FreeChipsTimerWidget/WaitingContainer"));
  ASSERT_TRUE(app.RunUntil([&] { return app.Chips() > before; }));
  const int collected = app.Chips();
  app.Wait(3);
  SavePicture("gifts_real_lobby");
  Click("FreeChipsTimerWidget/CollectButton");
  app.Wait(1);
  EXPECT_EQ(app.Chips(), collected) << "once";

  Click("DailySpinButton/SpinButton");
  Click("SpinWheelButton");
  ASSERT_TRUE(app.WaitFor("TapToContinueButton"));
  SavePicture("gifts_real_wheel");
  Click("TapToContinueButton");
  ASSERT_TRUE(app.WaitFor("GoldenSpinScreen"));
  Click("GoldenSpinScreen/CloseButton");
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("GoldenSpinScreen"); }));
  app.Wait(0.5);
  EXPECT_FALSE(app.Sees("DailySpinButton"));
  EXPECT_TRUE(app.Sees("GoldenSpinButton"));
}

}  // namespace
