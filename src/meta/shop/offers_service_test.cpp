#include "meta/shop/test_shop.h"

namespace meta {
namespace {

using interfaces::ShopReceipt;
using shared::RunningOffer;
using shared::RunningOfferPack;

class OffersTest : public ShopTest {
 protected:
  void OpenShopWith(const std::vector<RunningOffer>& offers) {
    OpenShop();
    ReplyOffers(offers);
    Offers().RefreshOffers().Forget();
    http.requests.clear();
  }
  void Tick() {
    Bus().Publish(interfaces::TickMessages::EverySecond{});
    loop.RunFrame();
  }
  // The design has six packs of chips: "pack_shop_chips_1" and so on.
  static std::string Pack(int number) { return PackStart + std::to_string(number); }
  std::string Shown(const std::string& spot) {
    std::string numbers;
    for (const RunningOfferPack& pack : Offers().GetRunningOfferPacksBySpot(spot))
      numbers += pack.PackageId.substr(PackStart.size()) + ' ';
    return numbers;
  }
  void CloseThanks() {
    views.UiClosed.Raise(Catalog().PurchaseSuccessPopup, interfaces::UiCanvasList::ForegroundScreens);
  }
  base::TimePoint In(int seconds) { return clock.UtcNow() + std::chrono::seconds{seconds}; }

  inline static const std::string PackStart = "pack_shop_chips_";
};

TEST_F(OffersTest, ShowsPacksByPriorityAndEqualOnesAsTheyCame) {
  OpenShopWith({{.Id = "a", .Priority = 1, .OfferSpots = {{"shop"}}, .Packs = {{.PackageId = Pack(1)}}},
                {.Id = "b", .Priority = 9, .OfferSpots = {{"home"}}, .Packs = {{.PackageId = Pack(2)}}},
                {.Id = "c",
                 .Priority = 9,
                 .OfferSpots = {{"home"}, {"shop"}},
                 .Packs = {{.PackageId = Pack(3), .Priority = 5},
                           {.PackageId = Pack(4), .Priority = 9},
                           {.PackageId = Pack(5), .Priority = 9}}}});
  EXPECT_EQ(Shown("shop"), "4 5 3 1 ");
  EXPECT_EQ(Shown("home"), "2 4 5 3 ");
  EXPECT_EQ(Offers().GetAllRunningOfferPacks().size(), 5u);
}

TEST_F(OffersTest, RefreshesRunOneAfterTheOtherAndAFailedOneStopsNone) {
  OpenShop();
  std::string callsAtNews;
  Bus().Subscribe<interfaces::OffersMessages::OffersUpdated>(
      *this, [&](const auto&) { callsAtNews += std::to_string(http.requests.size()) + ' '; });
  signIn.isSlow = true;
  const std::vector tasks{Offers().RefreshOffers(), Offers().RefreshOffers(), Offers().RefreshOffers()};
  ReplyOffers({{.Id = "old", .OfferSpots = {{"shop"}}, .Packs = {{.PackageId = Pack(1)}}}});
  ReplyRefused();
  signIn.pending.at(0).SetResult("token");
  EXPECT_EQ(callsAtNews, "1 ");
  EXPECT_EQ(Shown("shop"), "1 ") << "no news, no change";
  EXPECT_THROW(tasks[2].Result(), std::logic_error) << "nothing is prepared for the third call";
  ReplyOffers();
  Offers().RefreshOffers().Forget();
  EXPECT_EQ(callsAtNews, "1 4 ");
}

TEST_F(OffersTest, DropsWhatIsOverOrOutgrownWithinASecond) {
  const auto everywhere = std::vector<shared::OfferSpot>{{"shop"}};
  OpenShopWith({{.Id = "ends", .EndTime = In(10), .OfferSpots = everywhere, .Packs = {{.PackageId = Pack(1)}}},
                {.Id = "beginner", .MaxLevel = 5, .OfferSpots = everywhere, .Packs = {{.PackageId = Pack(2)}}},
                {.Id = "stays",
                 .OfferSpots = everywhere,
                 .Packs = {{.PackageId = Pack(3), .EndTime = In(20)}, {.PackageId = Pack(4)}}}});
  Tick();
  EXPECT_EQ(Shown("shop"), "1 2 3 4 ");
  Step(11);
  // The answer is lost: that call throws.
  Tick();
  EXPECT_EQ(Shown("shop"), "2 3 4 ");
  Step(10);
  Tick();
  EXPECT_EQ(Shown("shop"), "2 4 ") << "a failed refresh doesn't keep others from ending";
  EXPECT_EQ(http.requests.size(), 2u);
  ReplyOffers();
  Deliver(shared::PublicProfile{.Level = 6});
  EXPECT_EQ(Shown("shop"), "") << "a new level brings new offers";
}

TEST_F(OffersTest, OnlyBuysWhatThePlayerCanHaveNow) {
  OpenShop();
  std::string blimp;
  Bus().Subscribe<interfaces::BlimpMessages::Show>(*this, [&](const auto& message) { blimp = message.Text; });
  const auto buy = [&](const std::string& id) {
    const auto pack = container.Get<interfaces::IEcoScalingService>().GetScaledPackDefinition(id);
    Offers().BuyPackageWithResultFlow(*pack, "shop_offers").Forget();
  };
  buy("pack_sticker_1");
  EXPECT_EQ(views.opened, std::vector<std::string>{"NotEnoughCurrencyPopup"});
  timers.running = "pack_free_chips_timer";
  buy("pack_free_chips_timer");
  EXPECT_EQ(blimp, "Generic.AvailableLater");
  EXPECT_TRUE(http.requests.empty());
  timers.running = "";
  ReplyBooked();
  ReplyOffers();
  buy("pack_free_chips_timer");
  EXPECT_EQ(views.opened.back(), "PurchaseSuccessPopup");
  EXPECT_EQ(views.data.back().As<interfaces::PurchaseSuccessPopupUiData>()->ItemList.size(), 2u);
  ReplyOffers({{.Id = "old", .OfferSpots = {{"shop"}}, .Packs = {{.PackageId = Pack(1)}}}});
  Offers().RefreshOffers().Forget();
  ReplyRefused();
  ReplyOffers();
  Shop().BuyPack("pack_free_chips_timer", "free_chips_timer").Forget();
  EXPECT_EQ(Shown("shop"), "") << "what can't be had is no longer shown";
  ReplyRefused();
  ReplyOffers();
  buy("pack_free_chips_timer");
  EXPECT_EQ(views.opened.back(), "AlertPopup");
}

TEST_F(OffersTest, TellsHowAPurchaseFailed) {
  OpenShop();
  const shell::L10N& texts = container.Get<shell::L10N>();
  EXPECT_EQ(DescribeFailure({}, texts).MessageText, "PurchaseErrorPopup.Header");
  EXPECT_EQ(DescribeFailure({.Canceled = true}, texts).MessageText, "PurchaseCanceledPopup.Header");
  EXPECT_EQ(DescribeFailure({.GoodsFollow = true}, texts).MessageText, "PurchasePaidPopup.Copy");
}

TEST_F(OffersTest, BooksAllThatIsPendingAndCallsEverybodyBack) {
  OpenShop();
  std::string log;
  Offers().CheckPendingPurchases([&] { log += "nothing "; });
  EXPECT_EQ(log, "nothing ");
  Deliver(shared::PrivateProfile{.PendingPurchases = {{"pack_shop_chips_1", "t1", "shop"},
                                                      {"pack_shop_chips_2", "t2", "shop"},
                                                      {"pack_shop_chips_3", "t3", "shop"}}});
  ReplyBooked();
  ReplyOffers();
  Offers().CheckPendingPurchases([&] { log += "first "; });
  Offers().CheckPendingPurchases([&] { log += "second "; });
  EXPECT_EQ(views.opened.size(), 1u);
  ReplyRefused();
  ReplyBooked();
  ReplyOffers();
  CloseThanks();
  EXPECT_EQ(views.opened.size(), 2u) << "one that can't be booked holds up none";
  EXPECT_EQ(log, "nothing ");
  CloseThanks();
  EXPECT_EQ(log, "nothing first second ");
}

TEST_F(OffersTest, BooksWhatIsPaidWhileThePlayerSeesAnotherPurchase) {
  OpenShop();
  Deliver(shared::PrivateProfile{.PendingPurchases = {{"pack_shop_chips_1", "t1", "shop"}}});
  ReplyBooked();
  ReplyOffers();
  Offers().CheckPendingPurchases(nullptr);
  Deliver(shared::PrivateProfile{.PendingPurchases = {{"pack_shop_chips_2", "t2", "shop"}}});
  Offers().CheckPendingPurchases(nullptr);
  EXPECT_EQ(views.opened.size(), 1u);
  ReplyBooked();
  ReplyOffers();
  CloseThanks();
  EXPECT_EQ(views.opened.size(), 2u);
}

struct ShowCase {
  const char* Name;
  shared::OfferInterstitial Interstitial;
  std::optional<int> SecondsSinceShown;
  bool IsShown;
};

class InterstitialTest : public OffersTest {
 protected:
  interfaces::IOfferInterstitialService& Popups() { return container.Get<interfaces::IOfferInterstitialService>(); }
  RunningOffer Offer(const std::string& id, std::vector<shared::OfferInterstitial> interstitials, int priority = 0) {
    return {.Id = id, .Priority = priority, .Interstitials = std::move(interstitials)};
  }
  // Everything that is shown closes at once.
  std::string Check(int most) {
    std::string shown;
    const auto check = Popups().CheckInterstitialsByTriggerPoint("Home", most);
    for (std::size_t index = 0; index < views.data.size(); ++index) {
      const auto data = views.data[index].As<interfaces::OfferInterstitialPopupUiData>();
      shown += data->RunningOffer.Id + '_' + data->OfferInterstitial.Name + ' ';
      for (const RunningOfferPack& pack : data->RunningOffer.Packs) shown += pack.PackageId + ' ';
      data->CompleteAction(false);
    }
    views.data.clear();
    EXPECT_EQ(check.Result(), !shown.empty());
    return shown;
  }
};

TEST_F(InterstitialTest, ShowsOneOfEachOfferInTheirOrder) {
  RunningOffer unknown = Offer("new", {{.Name = "a", .Trigger = "Home"}}, 9);
  unknown.Packs = {{.PackageId = "made_while_the_app_runs"}};
  RunningOffer low = Offer("low", {{.Name = "a", .Trigger = "Home"}});
  low.Packs = {{.PackageId = "made_while_the_app_runs", .Priority = 1}, {.PackageId = "pack_sticker_1"}};
  OpenShopWith(
      {unknown, low,
       Offer("high",
             {{.Name = "x", .Trigger = "Shop"}, {.Name = "a", .Trigger = "Home"}, {.Name = "b", .Trigger = "Home"}},
             5)});
  for (int call = 0; call < 5; ++call) ReplyRefused();
  EXPECT_EQ(Check(1), "high_a ");
  EXPECT_EQ(Check(2), "high_a low_a pack_sticker_1 ");
  EXPECT_EQ(Check(3), "high_a low_a pack_sticker_1 ");
}

TEST_F(InterstitialTest, KeepsTheirLimits) {
  OpenShop();
  const auto showEntry = [&](std::optional<int> secondsAgo) {
    interfaces::IOfferInterstitialService::History history;
    if (secondsAgo) history["offer_popup"] = {.Id = "offer_popup", .LastShown = In(-*secondsAgo)};
    return history;
  };
  const auto limited = [](auto change) {
    shared::OfferInterstitial interstitial{.Name = "popup", .Trigger = "Home"};
    change(interstitial);
    return interstitial;
  };
  for (const auto& [name, interstitial, seconds, isShown] :
       {ShowCase{"none", limited([](auto&) {}), 1, true},
        {"level", limited([](auto& one) { one.MinLevel = 6; }), {}, false},
        {"own level", limited([](auto& one) { one.MinLevel = 5; }), {}, true},
        {"cooling", limited([](auto& one) { one.CooldownTime = 3600; }), 1800, false},
        {"cooled", limited([](auto& one) { one.CooldownTime = 3600; }), 3660, true}}) {
    ReplyOffers({Offer("offer", {interstitial})});
    Offers().RefreshOffers().Forget();
    Popups().RefreshInterstitialHistory(showEntry(seconds));
    ReplyRefused();
    EXPECT_EQ(Check(1), isShown ? "offer_popup " : "") << name;
    http.replies.clear();
  }
}

TEST_F(InterstitialTest, CountsTheShowsOfThisRunThroughAllRefreshes) {
  const std::vector offers{Offer("offer", {{.Name = "once", .Trigger = "Home", .MaxPerSession = 1}})};
  OpenShopWith(offers);
  http.Reply(
      200,
      R"({"Payload":"{\"InterstitialHistoryEntries\":{\"offer_once\":{\"Id\":\"offer_once\",\"TotalShowCount\":7}}}"})");
  EXPECT_EQ(Check(1), "offer_once ");
  EXPECT_EQ(http.requests.back().Body, R"({"InterstitialId":"offer_once"})");
  EXPECT_EQ(Check(1), "");
}

}  // namespace
}  // namespace meta
