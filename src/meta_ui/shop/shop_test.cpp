#include "interfaces/shop.h"

#include "base/file.h"
#include "engine/widgets/scroll_view.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/offers.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/ui_catalog.h"
#include "interfaces/ui_offer_catalog.h"
#include "meta_ui/shop/package_views.h"
#include "meta_ui/test_lobby.h"
#include "shared/domains/meta_game_requests.h"
#include "shell/widgets/scroll_helpers.h"

namespace meta_ui {
namespace {

using interfaces::FlyingRewardsMessages;
using interfaces::ShopMessages;
using interfaces::UiCanvasList;
using shared::RunningOffer;
using shared::RunningOfferPack;

// The shop in Skat, with the stand-in store. The test plays the service.
class ShopScreenTest : public LobbyTest, public base::Owner {
 protected:
  ~ShopScreenTest() override { EndWork(); }

  void StartWith(const std::vector<RunningOffer>& offers) {
    shared::PublicProfile profile;
    profile.Level = 12;
    profile.VipRankInfo = {3, 650};
    Start(profile, {{"item_sc", 48500}, {"item_hc", 20}});
    Get<interfaces::IShopService>().Start();
    SetOffers(offers);
  }
  void SetOffers(const std::vector<RunningOffer>& offers) {
    ReplyOffers(offers);
    Get<interfaces::IOffersService>().RefreshOffers().Forget();
    scene.Wait(0.1);
  }
  void ReplyOffers(const std::vector<RunningOffer>& offers) {
    using Offers = shared::MetaGameRequests::RefreshOffers::ResponsePayload;
    Reply(base::ToJson(Offers{offers, {}}));
  }
  void Reply(std::string payload) {
    shared::BackendResponseInternal envelope;
    envelope.Payload = std::move(payload);
    backend.http.Reply(200, base::ToJson(envelope));
  }
  void OpenShop() {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().ShopScreen, UiCanvasList::Screens,
                       interfaces::ShopScreenUiData{{}, "test"});
    scene.Wait(1);
  }
  void Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data) {
    scene.GetUi().Open(view, UiCanvasList::Popups, std::move(data));
    scene.Wait(1);
  }
  void Leave() {
    EXPECT_TRUE(scene.GetUi().BackButtonPressed());
    scene.Wait(0.5);
  }

  std::optional<base::TimePoint> In(int seconds) {
    return scene.stage.GetClock().UtcNow() + std::chrono::seconds{seconds};
  }
  static std::vector<RunningOfferPack> Packs(const std::vector<std::string>& ids) {
    std::vector<RunningOfferPack> packs;
    for (const auto& id : ids) packs.push_back({.PackageId = id});
    return packs;
  }
  const std::vector<RunningOffer> fullShop{
      {.Id = "offers", .OfferSpots = {{"shop_offers"}}, .Packs = Packs({"pack_upsell_offer_1", "pack_upsell_offer_2"})},
      {.Id = "chips",
       .OfferSpots = {{"shop_packs"}},
       .Packs = Packs({"pack_shop_chips_1", "pack_shop_chips_2", "pack_shop_chips_3", "pack_shop_chips_4",
                       "pack_shop_chips_5", "pack_shop_chips_6"})},
      {.Id = "items",
       .OfferSpots = {{"shop_item_packs"}},
       .Packs = Packs({"pack_sticker_1", "pack_sticker_2", "pack_sticker_3", "pack_shop_gold_1", "pack_shop_gold_2",
                       "pack_shop_gold_4"})}};
};

TEST_F(ShopScreenTest, StaysWhereThePlayerHasScrolledTo) {
  auto offers = fullShop;
  offers[0].Packs[0].EndTime = In(18700);
  offers[0].Packs[1].EndTime = In(840);
  StartWith(offers);
  OpenShop();
  scene.stage.SavePicture("shop");
  ShowOn("shop", 2400, 1080);
  ShowOn("shop", 1440, 1080);
  auto& list = *scene.Find("ShopScreen_ScrollList").Get<engine::ScrollView>();
  list.SetNormalizedPosition({0, 0});
  scene.Wait(0.2);
  scene.stage.SavePicture("shop_scrolled");
  SetOffers(offers);
  EXPECT_NEAR(list.GetNormalizedPosition().y, 0, 0.001) << "new offers come in one frame";
  scene.Click("InfoButton");
  scene.Wait(1);
  scene.stage.SavePicture("shop_info");
  Leave();
  EXPECT_TRUE(Sees("ShopScreen"));
  Leave();
  EXPECT_FALSE(Sees("ShopScreen"));
}

TEST_F(ShopScreenTest, OffersComeAndGoAroundWhatThePlayerLooksAt) {
  auto more = fullShop;
  more.push_back(
      {.Id = "more", .Priority = 1, .OfferSpots = {{"shop_offers"}}, .Packs = Packs({"pack_starter_offer_1"})});
  StartWith(fullShop);
  OpenShop();
  auto& list = *scene.Find("ShopScreen_ScrollList").Get<engine::ScrollView>();
  const auto placeOf = [&](const std::string& pack) {
    const auto tiles = scene.Find("ListContainer").GetAllInChildren<AShopPackageView>();
    return (*std::ranges::find(tiles, pack, &AShopPackageView::GetPackId))->GetNode().GetPosition().y;
  };
  for (const auto& [position, pack] :
       {std::pair{1.0f, "pack_shop_chips_1"}, {0.5f, "pack_shop_chips_6"}, {0.0f, "pack_shop_gold_1"}}) {
    list.SetNormalizedPosition({0, position});
    scene.Wait(0.1);
    const float place = placeOf(pack);
    for (const auto& offers : {more, fullShop}) {
      SetOffers(offers);
      EXPECT_NEAR(placeOf(pack), place, 0.1f) << position;
    }
  }
}

TEST_F(ShopScreenTest, OpensWhereThePlayerFindsWhatHeCameFor) {
  StartWith(fullShop);
  const std::pair<const char*, float> cases[] = {{"", 1}, {"item_sc", 1}, {"item_sticker_pack_", 0}, {"item_hc", 0}};
  for (const auto& [item, position] : cases) {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().ShopScreen, UiCanvasList::Screens,
                       interfaces::ShopScreenUiData{{}, "test", item});
    scene.Wait(1);
    EXPECT_NEAR(scene.Find("ShopScreen_ScrollList").Get<engine::ScrollView>()->GetNormalizedPosition().y, position,
                0.001)
        << item;
    Leave();
  }
}

TEST_F(ShopScreenTest, ShowsOffersThenChipsThenTheRest) {
  // Uses packs without a tile of their own: their nodes are named after them.
  const auto offer = [](const char* spot, int priority, const std::vector<RunningOfferPack>& packs) {
    return RunningOffer{.Id = "any", .Priority = priority, .OfferSpots = {{spot}}, .Packs = packs};
  };
  StartWith({offer("shop_offers", 1, Packs({"pack_free_chips_timer"})),
             offer("shop_offers", 3, Packs({"pack_golden_spin_small"})), offer("shop_offers", 2, {}),
             offer("shop_packs", 2, Packs({"pack_welcome_gift"})),
             offer("shop_packs", 5, Packs({"pack_golden_spin_big"})),
             offer("shop_item_packs", 9,
                   {{.PackageId = "pack_free_chips_video", .Priority = 1},
                    {.PackageId = "pack_free_daily_spin", .Priority = 7},
                    {.PackageId = "pack_not_in_this_app", .Priority = 7},
                    {.PackageId = "pack_free_daily_spin_double", .Priority = 7}})});
  OpenShop();
  scene.stage.SavePicture("shop_plain");
  std::string shown;
  for (const auto* tile : scene.Find("ListContainer").GetAllInChildren<GenericShopPackageView>())
    shown += tile->GetNode().GetName().substr(std::string{"ShopPackageListItem_pack_"}.size()) + ' ';
  EXPECT_EQ(shown,
            "golden_spin_small free_chips_timer golden_spin_big free_daily_spin free_daily_spin_double "
            "free_chips_video ");
}

TEST_F(ShopScreenTest, SpeaksOfGoldAndBonusOnlyWhereTheyAreOfUse) {
  const RunningOffer& chips = fullShop[1];
  const RunningOffer& items = fullShop[2];
  StartWith({chips});
  OpenShop();
  EXPECT_FALSE(Sees("HardCurrencyInventoryItemWidget"));
  EXPECT_TRUE(Sees("EcoScaleBenefitWidget"));
  SetOffers({items});
  EXPECT_TRUE(Sees("HardCurrencyInventoryItemWidget"));
  EXPECT_FALSE(Sees("EcoScaleBenefitWidget"));
  SetOffers({{.Id = "gold", .OfferSpots = {{"shop_item_packs"}}, .Packs = Packs({"pack_shop_gold_1"})}});
  EXPECT_TRUE(Sees("HardCurrencyInventoryItemWidget")) << "who buys gold sees that he has it";
}

TEST_F(ShopScreenTest, SellsChipsWhenThePlayerHasSaidYes) {
  StartWith(fullShop);
  OpenShop();
  scene.Click("ShopTile_SingleChips");
  EXPECT_FALSE(Sees("ConfirmPopup")) << "only its button sells a pack";
  const auto buy = [&] {
    scene.finger.Tap(*scene.Find("ShopTile_SingleChips").FindBelow("Button"));
    scene.Wait(1);
    ASSERT_TRUE(Sees("ConfirmPopup"));
  };
  buy();
  scene.stage.SavePicture("store_question");
  scene.Click("CancelButton");
  scene.Wait(1);
  EXPECT_TRUE(Sees("AlertPopup"));
  scene.Click("OkButton");
  scene.Wait(1);
  EXPECT_EQ(backend.http.requests.size(), 1u) << "nobody was asked for anything but the offers";

  buy();
  Reply("{}");
  Reply(R"({"CreditedItems":[{"Id":"item_sc","Amount":550000},{"Id":"item_vip","Amount":1000}]})");
  ReplyOffers(fullShop);
  scene.Click("ConfirmButton");
  scene.Wait(1);
  EXPECT_TRUE(Sees("PurchaseSuccessPopup"));
  EXPECT_EQ(base::ReadFile(folder / "payments.json"), "[]");
}

TEST_F(ShopScreenTest, WhatWasBoughtFliesToItsPlace) {
  StartWith({});
  std::string flown;
  scene.GetBus().Subscribe<FlyingRewardsMessages::ShowTransforms>(
      *this, [&](const auto& flight) { flown += "rank:" + flight.Item.Id + ' '; });
  scene.GetBus().Subscribe<FlyingRewardsMessages::ShowDefaultOnTargets>(
      *this, [&](const auto& flight) { flown += flight.Item.Id + ' '; });
  Open(Get<interfaces::UiCatalog>().PurchaseSuccessPopup,
       interfaces::PurchaseSuccessPopupUiData{
           {}, {{"item_sc", 2500000}, {"item_hc", 40}, {"item_sticker_pack_4", 2}, {"item_vip", 400}}});
  scene.Wait(3);
  scene.stage.SavePicture("purchase_success");
  ShowOn("purchase_success", 2400, 1080);
  ShowOn("purchase_success", 1440, 1080);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(1);
  EXPECT_TRUE(Sees("PurchaseSuccessPopup"));
  scene.Click("CloseButton");
  scene.Wait(0.5);
  EXPECT_EQ(flown, "rank:item_vip ");
  scene.Wait(1);
  EXPECT_EQ(flown, "rank:item_vip item_sc item_hc item_sticker_pack_4 ");
  scene.Wait(1.8);
  EXPECT_TRUE(Sees("PurchaseSuccessPopup"));
  scene.Wait(1);
  EXPECT_FALSE(Sees("PurchaseSuccessPopup"));
}

TEST_F(ShopScreenTest, ThanksKnowOfPointsThatComeLate) {
  StartWith({});
  Open(Get<interfaces::UiCatalog>().PurchaseSuccessPopup,
       interfaces::PurchaseSuccessPopupUiData{{}, {{"item_sc", 5000}, {"item_vip", 20}}});
  const auto pointsBefore = [&] {
    return scene.Find("VipRankProgressWidgetPassive")
        .FindBelow("Progressbar")
        ->GetInChildren<engine::Text>()
        ->GetText();
  };
  EXPECT_EQ(pointsBefore(), "630");
  shared::PublicProfile profile;
  profile.Level = 12;
  profile.VipRankInfo = {3, 670};
  SetProfile(profile);
  EXPECT_EQ(pointsBefore(), "650");
}

TEST_F(ShopScreenTest, WhoLacksChipsIsOfferedSome) {
  StartWith({});
  auto& catalog = Get<interfaces::UiCatalog>();
  auto& inventory = Get<interfaces::IInventoryService>();
  inventory.ShowOutOfCurrencyPopup({"item_sc", 50000});
  scene.Wait(1);
  scene.stage.SavePicture("not_enough_currency");
  Leave();
  SetOffers({{.Id = "help",
              .OfferSpots = {{"out_of_currency"}},
              .Packs = Packs({"pack_shop_gold_1", "pack_shop_chips_1", "pack_shop_chips_5", "pack_shop_chips_4"})}});
  inventory.ShowOutOfCurrencyPopup({"item_sc", 50000});
  scene.Wait(1);
  scene.stage.SavePicture("not_enough_currency_offer");
  scene.GetBus().Publish(ShopMessages::PurchaseSuccessful{{}, "pack_shop_chips_5"});
  scene.Wait(0.5);
  EXPECT_TRUE(Sees(catalog.NotEnoughCurrencyWithOfferPopup.UiViewName));
  scene.GetBus().Publish(ShopMessages::PurchaseSuccessful{{}, "pack_shop_chips_4"});
  scene.Wait(0.5);
  EXPECT_FALSE(Sees(catalog.NotEnoughCurrencyWithOfferPopup.UiViewName)) << "the smallest pack that is enough";
  inventory.ShowOutOfCurrencyPopup({"item_hc", 5});
  scene.Wait(1);
  scene.Click("GoToShopButton");
  scene.Wait(1);
  EXPECT_TRUE(Sees("ShopScreen"));
  EXPECT_FALSE(Sees(catalog.NotEnoughCurrencyWithOfferPopup.UiViewName));
  inventory.ShowOutOfCurrencyPopup({"item_hc", 5});
  scene.Wait(1);
  EXPECT_TRUE(Sees(catalog.NotEnoughCurrencyWithOfferPopup.UiViewName));
  SetOffers({});
  scene.Wait(0.5);
  EXPECT_FALSE(Sees(catalog.NotEnoughCurrencyWithOfferPopup.UiViewName)) << "withdrawn";
}

TEST_F(ShopScreenTest, WhoLeavesTheWheelHearsOfHisNewRankOnce) {
  StartWith({{.Id = "wheel", .OfferSpots = {{"golden_spin"}}, .Packs = Packs({"pack_golden_spin_small"})}});
  const auto openWheel = [&] {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().GoldenSpinScreen, UiCanvasList::Screens,
                       interfaces::SpinScreenUiData{{}, "test", "golden_spin"});
    scene.Wait(1);
  };
  openWheel();
  shared::PublicProfile profile;
  profile.VipRankInfo = {4, 10};
  SetProfile(profile);
  EXPECT_FALSE(Sees("VipRankUpScreen")) << "he may still want to spin";
  scene.Click("CloseButton");
  scene.Wait(3);
  ASSERT_TRUE(Sees("VipRankUpScreen"));
  scene.Click("CloseButton");
  scene.Wait(1);
  openWheel();
  Leave();
  EXPECT_FALSE(Sees("VipRankUpScreen"));
}

class OfferPopupTest : public ShopScreenTest {
 protected:
  // Ends when the player has seen the popup.
  base::Task<> Show(const std::string& name, std::vector<RunningOfferPack> packs, std::optional<int> closeTime = {}) {
    shared::OfferInterstitial interstitial{.Name = name, .CloseTime = closeTime};
    interstitial.HeaderKey = "Interstitial.Starter.Header";
    interstitial.DescriptionKey = "Interstitial.Starter.Desc";
    const auto shown =
        Get<interfaces::IOfferInterstitialService>().ShowInterstitial(interstitial, {.Id = "offer", .Packs = packs});
    scene.Wait(1);
    return shown;
  }
};

TEST_F(OfferPopupTest, EachNameHasItsLook) {
  StartWith({});
  const RunningOfferPack ending{.PackageId = "pack_upsell_offer_1", .EndTime = In(18700)};
  const std::tuple<std::string, const char*, std::vector<RunningOfferPack>> cases[] = {
      {"SingleOffer", "SingleOfferPopup", {ending}},
      {"MultiOffer", "MultiOfferPopup", {ending, {.PackageId = "pack_upsell_offer_2"}}},
      {"ShopLink", "ShopLinkPopup", {ending}},
      {"Anniversary", "FixedOfferPopup", {ending}},
      {"Collections", "AlbumOfferPopup", {{.PackageId = "pack_sticker_3"}}},
      {"OfNextYear", "SingleOfferPopup", {ending}}};
  for (const auto& [name, view, packs] : cases) {
    const auto shown = Show(name, packs, 24);
    EXPECT_TRUE(Sees(view)) << name;
    scene.stage.SavePicture("offer_" + name);
    if (name == "MultiOffer") {
      ShowOn("offer", 2400, 1080);
      ShowOn("offer", 1440, 1080);
    }
    EXPECT_FALSE(shown.IsDone());
    Leave();
    EXPECT_TRUE(shown.IsDone()) << name;
  }
  const auto link = Show("ShopLink", {ending});
  scene.Click("ToTheShopButton");
  scene.Wait(1);
  EXPECT_TRUE(link.IsDone());
  EXPECT_TRUE(Sees("ShopScreen"));
}

TEST_F(OfferPopupTest, FivePacksFitBesideEachOther) {
  StartWith({});
  const auto shown = Show("MultiOffer", Packs({"pack_upsell_offer_1", "pack_upsell_offer_2", "pack_upsell_offer_3",
                                               "pack_rotating_offer_1", "pack_rotating_offer_2"}));
  scene.stage.SavePicture("offer_five");
  const engine::Node& panel = scene.Find("Panel");
  const auto tiles = panel.GetAllInChildren<AShopPackageView>();
  ASSERT_EQ(tiles.size(), 5u);
  for (const auto* tile : {tiles.front(), tiles.back()}) {
    const engine::Rect bounds = shell::ScrollRectExtensions::TransformBoundsTo(tile->GetNode(), panel);
    EXPECT_GT(bounds.x, panel.GetRect().x);
    EXPECT_LT(bounds.Right(), panel.GetRect().Right());
  }
}

TEST_F(OfferPopupTest, ThePackStandsBesideTheAlbumThatItFills) {
  StartWith({});
  const auto ready = Get<interfaces::IStickerCollectionService>().StartService();
  shared::StickerCollectionProgress collection;
  collection.CurrentSeasonProgress = shared::StickerSeasonProgress{.AlbumId = 1, .EndDate = *In(1'000'000)};
  Write(shared::StickerCollectionConstants::GetStickerCollectionProgressPath(Root, User),
        shared::ToDocument(collection));
  ASSERT_TRUE(ready.IsDone());
  const auto shown = Show("Collections", {{.PackageId = "pack_sticker_3", .EndTime = In(190'000)}});
  EXPECT_EQ(scene.Find("AlbumTitleText").Get<engine::Text>()->GetText(), "Goldener Herbst");
  scene.stage.SavePicture("offer_album");
  ShowOn("offer_album", 2400, 1080);
  ShowOn("offer_album", 1440, 1080);
  EXPECT_FALSE(shown.IsDone());
}

TEST_F(OfferPopupTest, ClosesWithTheFirstOfItsTimes) {
  StartWith({});
  struct Case {
    const char* Name;
    // In seconds; none: the pack has no end.
    std::vector<std::optional<int>> PackEnds;
    std::optional<int> CloseTime;
    int End;
  };
  for (const auto& [name, packEnds, closeTime, end] :
       {Case{"SingleOffer", {5}, 10, 5}, {"SingleOffer", {{}}, 10, 10}, {"MultiOffer", {7200, {}, 30}, {}, 30}}) {
    std::vector<RunningOfferPack> packs;
    for (const auto& seconds : packEnds)
      packs.push_back({.PackageId = "pack_upsell_offer_1", .EndTime = seconds ? In(*seconds) : std::nullopt});
    const auto shown = Show(name, packs, closeTime);
    scene.Wait(end - 1.5);
    EXPECT_FALSE(shown.IsDone()) << end;
    scene.Wait(1);
    EXPECT_TRUE(shown.IsDone()) << end;
  }
}

TEST_F(OfferPopupTest, GoesWhenOneOfItsPacksIsBought) {
  StartWith({});
  const auto shown = Show("SingleOffer", Packs({"pack_upsell_offer_1", "pack_upsell_offer_2"}));
  scene.GetBus().Publish(ShopMessages::PurchaseSuccessful{{}, "pack_shop_chips_1"});
  scene.Wait(0.5);
  EXPECT_FALSE(shown.IsDone());
  scene.GetBus().Publish(ShopMessages::PurchaseSuccessful{{}, "pack_upsell_offer_2"});
  scene.Wait(0.5);
  EXPECT_TRUE(shown.IsDone());
}

TEST_F(OfferPopupTest, GoesWhenOneOfItsPacksIsWithdrawn) {
  const auto offer = [](const std::vector<std::string>& ids) {
    return RunningOffer{.Id = "offer", .Packs = Packs(ids)};
  };
  const RunningOffer both = offer({"pack_upsell_offer_1", "pack_upsell_offer_2"});
  StartWith({both});
  const auto shown = Show("MultiOffer", both.Packs);
  SetOffers({both});
  scene.Wait(0.5);
  EXPECT_FALSE(shown.IsDone());
  SetOffers({offer({"pack_upsell_offer_1"})});
  scene.Wait(0.5);
  EXPECT_TRUE(shown.IsDone());
}

TEST_F(ShopScreenTest, TheLobbyShowsTheWheelWhileItIsOnOffer) {
  StartWith({{.Id = "wheel", .OfferSpots = {{"daily_spin"}}, .Packs = Packs({"pack_free_daily_spin"})}});
  scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, UiCanvasList::Screens);
  scene.Wait(1);
  EXPECT_TRUE(Sees("DailySpinButton"));
  SetOffers({});
  EXPECT_FALSE(Sees("DailySpinButton"));
}

TEST_F(ShopScreenTest, TheLobbyShowsTheOfferThatEndsFirst) {
  StartWith({});
  scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, UiCanvasList::Screens);
  scene.Wait(1);
  const auto countPages = [&] { return scene.Find("CarouselWidget").FindBelow("Container")->GetChildren().size(); };
  const auto without = countPages();
  const auto offer = [&](int seconds) {
    return RunningOffer{.Id = "offer",
                        .OfferSpots = {{"home_screen_carousel_tile"}},
                        .Packs = {{.PackageId = "pack_upsell_offer_1", .EndTime = In(seconds)}}};
  };
  SetOffers({offer(7200), offer(3000)});
  ASSERT_EQ(countPages(), without + 1);
  for (int page = 0; page < 8 && !Sees("TileOffer"); ++page) scene.Wait(2.5);
  ASSERT_TRUE(Sees("TileOffer"));
  scene.Wait(0.6);
  scene.stage.SavePicture("home_offer");
  EXPECT_NE(scene.Find("OfferEndTime").Get<engine::Text>()->GetText().find("49m"), std::string::npos);
}

}  // namespace
}  // namespace meta_ui
