#include "interfaces/shop.h"

#include "engine/widgets/scroll_view.h"
#include "games/test_lobby.h"
#include "interfaces/offers.h"
#include "interfaces/ui_offer_catalog.h"

namespace games {
namespace {

using interfaces::UiCanvasList;
using shared::RunningOffer;
using shared::RunningOfferPack;

// The shop of a player of Skat. The test answers for the service.
class ShopScreenTest : public LobbyTest, public base::Owner {
 protected:
  ~ShopScreenTest() override { EndWork(); }

  void StartWith(const std::vector<RunningOffer>& offers) {
    backend.gameConfig.GameId = shared::GameId::Skat;
    shared::PublicProfile profile;
    profile.Level = 12;
    profile.VipRankInfo = {3, 650};
    Start(profile, {{"item_sc", 48500}, {"item_hc", 20}});
    Get<interfaces::IShopService>().Initialize();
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
  std::optional<base::TimePoint> In(int minutes) {
    return scene.stage.GetClock().UtcNow() + std::chrono::minutes{minutes};
  }
  static std::vector<RunningOfferPack> Packs(const std::vector<std::string>& ids) {
    std::vector<RunningOfferPack> packs;
    for (const auto& id : ids) packs.push_back({.PackageId = id});
    return packs;
  }
};

TEST_F(ShopScreenTest, Looks) {
  StartWith({{.Id = "offers",
              .OfferSpots = {{"shop_offers"}},
              .Packs = {{.PackageId = "pack_upsell_offer_1", .EndTime = In(312)},
                        {.PackageId = "pack_upsell_offer_2", .EndTime = In(14)}}},
             {.Id = "chips",
              .OfferSpots = {{"shop_packs"}},
              .Packs = Packs({"pack_shop_chips_1", "pack_shop_chips_2", "pack_shop_chips_3", "pack_shop_chips_4",
                              "pack_shop_chips_5", "pack_shop_chips_6"})},
             {.Id = "items",
              .OfferSpots = {{"shop_item_packs"}},
              .Packs = Packs({"pack_sticker_1", "pack_sticker_2", "pack_sticker_3", "pack_shop_gold_1",
                              "pack_shop_gold_2", "pack_shop_gold_4"})}});
  OpenShop();
  scene.stage.SavePicture("shop");
  scene.stage.GetRoot().FindBelow("ShopScreen_ScrollList")->Get<engine::ScrollView>()->SetNormalizedPosition({0, 0});
  scene.Wait(0.2);
  scene.stage.SavePicture("shop_scrolled");
  Open(Get<interfaces::UiCatalog>().ShopInfoPopup, {});
  scene.stage.SavePicture("shop_info");
}

TEST_F(ShopScreenTest, Popups) {
  StartWith({});
  auto& catalog = Get<interfaces::UiCatalog>();
  const RunningOfferPack pack{.PackageId = "pack_shop_chips_4", .EndTime = In(312)};
  Open(catalog.NotEnoughCurrencyPopup, interfaces::NotEnoughCurrencyPopupUiData{{}, {"item_sc", 500}});
  scene.stage.SavePicture("not_enough_currency");
  scene.GetUi().BackButtonPressed();
  scene.Wait(0.5);
  Open(catalog.NotEnoughCurrencyWithOfferPopup,
       interfaces::NotEnoughCurrencyWithOfferPopupUiData{{{}, {"item_sc", 500}}, pack});
  scene.stage.SavePicture("not_enough_currency_offer");
  scene.GetUi().BackButtonPressed();
  scene.Wait(0.5);
  Open(catalog.PurchaseSuccessPopup,
       interfaces::PurchaseSuccessPopupUiData{
           {}, {{"item_sc", 2500000}, {"item_hc", 40}, {"item_sticker_pack_4", 2}, {"item_vip", 400}}});
  scene.Wait(3);
  scene.stage.SavePicture("purchase_success");
}

TEST_F(ShopScreenTest, Offers) {
  StartWith({});
  auto& catalog = Get<interfaces::UiOfferCatalog>();
  const auto show = [&](const std::string& name, const std::vector<std::string>& packs, const std::string& key) {
    RunningOffer offer{.Id = "offer", .Packs = Packs(packs)};
    offer.Packs.front().EndTime = In(312);
    Open(*catalog.GetInterstitialUiViewDefinition(name),
         interfaces::OfferInterstitialPopupUiData{
             {},
             {.Name = name, .HeaderKey = key + ".Header", .DescriptionKey = key + ".Desc", .CloseTime = 24},
             offer,
             nullptr});
    scene.stage.SavePicture("offer_" + name);
    scene.GetUi().BackButtonPressed();
    scene.Wait(0.5);
  };
  show("SingleOffer", {"pack_starter_offer_1"}, "Interstitial.Starter");
  show("MultiOffer", {"pack_upsell_offer_1", "pack_upsell_offer_2"}, "Interstitial.Multi");
  show("ShopLink", {"pack_upsell_offer_1"}, "Interstitial.LinkToStore");
  show("Anniversary", {"pack_upsell_offer_3"}, "Interstitial.Starter");
  show("Collections", {"pack_sticker_3"}, "Interstitial.Starter");
}

}  // namespace
}  // namespace games
