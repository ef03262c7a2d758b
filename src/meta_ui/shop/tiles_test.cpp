#include <fstream>
#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "interfaces/market_service.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/gifts/test_shop.h"
#include "meta_ui/shop/content_views.h"
#include "meta_ui/widgets.h"
#include "shell/widgets.h"

namespace meta_ui {
namespace {

using shared::PackDefinition;
using shared::RunningOfferPack;

class TileTest : public testing::Test, protected interfaces::IMarketService {
 protected:
  TileTest() {
    shell::AddShellWidgets(scene.widgets);
    AddMetaUiWidgets(scene.widgets);
    base::Container& container = scene.container;
    container.Instance<TestWorld, interfaces::ITimerService, interfaces::IOffersService,
                       interfaces::IAdMobIntegrationService, interfaces::IFlyingRewardsService>(world);
    container.Instance<interfaces::IMarketService>(*this);
    container.Instance<interfaces::IShopService>(shop);
    container.Instance<interfaces::IEcoScalingService>(packs);
    container.Instance<interfaces::ITablesService>(tables);
    container.Instance(catalog);
    container.Instance(serverClock);
    container.Instance<platform::ILocalPreferences>(preferences);
    container.Instance(languages);
    container.Single<shell::LocalizationService, interfaces::ILocalizationService>(
        engine::TestStage::AssetFolder() / "texts", interfaces::SystemLanguage::German);
    container.Single<shell::L10N>();
    scene.Start();
    const auto texts = scene.container.Get<interfaces::ILocalizationService>().Init();
    scene.WaitUntil([&] { return texts.IsDone(); });
  }

  // Destroys the tiles before the services that they use.
  ~TileTest() override {
    scene.stage.GetRoot().DestroyChildren();
    scene.Wait(0.1);
  }

  engine::Node& Show(const char* view, PackDefinition pack, RunningOfferPack offer = {}) {
    pack.Id = offer.PackageId = "tile";
    packs.definitions["tile"] = std::move(pack);
    engine::Node& tile =
        scene.container.Get<foundation::IViewLoader>().Build(std::string{"shop/"} + view, scene.stage.GetRoot());
    tile.Get<AShopPackageView>()->Init(offer, "test");
    scene.Wait(0.1);
    return tile;
  }
  // Empty when the text is hidden.
  static std::string TextOf(const engine::Node& tile, const char* name) {
    const engine::Node* node = tile.FindBelow(name);
    return node->IsActiveInHierarchy() ? node->Get<engine::Text>()->GetText() : "";
  }

  std::string Market() const override { return market; }
  void SetMarket(const std::string&) override {}

  std::string market;
  foundation::TestScene scene;
  base::ServerClock serverClock{scene.stage.GetClock()};
  platform::LocalPreferences preferences{std::filesystem::path{testing::TempDir()} / "tiles_test.json"};
  shell::LocalizationCatalog languages;
  interfaces::UiCatalog catalog;
  TestWorld world;
  TestShop shop;
  TestPacks packs;
  NoTickets tables;
};

TEST_F(TileTest, ShowsOnlyWhatThePackHas) {
  const std::vector<shared::Item> chips{{"item_sc", 5000}};
  for (const auto& [discount, bonus] :
       std::map<float, std::string>{{0, ""}, {0.125f, "+12 %"}, {0.25f, "+25 %"}, {0.375f, "+38 %"}}) {
    const auto& tile = Show("ShopTile_SingleChips", {.CreditItems = chips, .Discount = discount});
    EXPECT_EQ(TextOf(tile, "DiscountText"), bonus);
    EXPECT_EQ(TextOf(tile, "VipPointsValueText"), "");
  }
  const auto& plain = Show("ShopTile_SingleChips", {.CreditItems = chips}, {.BuysLeft = 0});
  for (const char* text : {"OfferText", "InStockText", "TimerText"}) EXPECT_EQ(TextOf(plain, text), "") << text;
  const auto& full =
      Show("ShopTile_SingleChips",
           {.CreditItems = {{"item_vip", 20}, {"item_sc", 5000}}, .Badges = {{"Popular"}, {"BestSeller"}}},
           {.EndTime = scene.stage.GetClock().UtcNow() + std::chrono::hours{5}, .BuysLeft = 3});
  EXPECT_EQ(TextOf(full, "OfferText"), "Beliebt");
  EXPECT_EQ(TextOf(full, "InStockText"), "Noch 3 übrig");
  EXPECT_NE(TextOf(full, "TimerText"), "");
  EXPECT_EQ(TextOf(full, "ChipsValueText"), "<sprite name=item_sc>5.000");
  EXPECT_EQ(TextOf(full, "VipPointsValueText"), "<sprite name=item_vip>+20");
}

TEST_F(TileTest, SaysWhatThePackCosts) {
  EXPECT_EQ(TextOf(Show("GenericTile", {.DebitItems = {{"item_sc", 5000}, {"item_hc", 10}}}), "LabelText"),
            "<size=0.8em><sprite name=item_sc>5.000  <sprite name=item_hc>10</size>");
  EXPECT_EQ(TextOf(Show("GenericTile", {}), "LabelText"), "");
  const auto& free = Show("GenericTile", {.DebitTimer = shared::Item{"item_timer", 60}});
  EXPECT_EQ(TextOf(free, "LabelText"), "Gratis");
}

TEST_F(TileTest, CantBeBoughtBeforeItsPriceIsKnown) {
  const auto& unpriced = Show("GenericTile", {.DebitRealMoneyPack = "gold_t1"});
  scene.finger.Tap(*unpriced.FindBelow("Button"));
  EXPECT_TRUE(world.sold.empty());
  EXPECT_TRUE(unpriced.FindBelow("LoadingIndicator")->IsActive());
  const auto& priced = Show("GenericTile", {.DebitItems = {{"item_hc", 10}}});
  scene.finger.Tap(*priced.FindBelow("Button"));
  EXPECT_EQ(world.sold, std::vector<std::string>{"tile test"});
}

TEST_F(TileTest, AMarketWithoutALogoShowsTheFirst) {
  const auto logoIn = [this](const char* ownMarket) {
    market = ownMarket;
    auto& logo = scene.container.Get<foundation::IViewLoader>().Build("home/MarketLogo", scene.stage.GetRoot());
    scene.Wait(0.1);
    return logo.FindBelow("LogoImage")->Get<engine::Image>()->GetSprite();
  };
  EXPECT_NE(logoIn("france"), nullptr);
  EXPECT_EQ(logoIn("france"), logoIn("international"));
}

TEST_F(TileTest, KeepsEachItemOfAnOfferInItsPlace) {
  const auto& tile = Show("ItemsOfferTile", {.CreditItems = {{"item_sc", 600000}, {"item_vip", 150}, {"item_hc", 40}}});
  EXPECT_TRUE(tile.FindBelow("ShopItemContainers1")->IsActive());
  EXPECT_FALSE(tile.FindBelow("ShopItemContainers2")->IsActive());
  EXPECT_TRUE(tile.FindBelow("ShopItemContainers3")->IsActive());
  scene.stage.SavePicture("shop_items_offer");
}

}  // namespace
}  // namespace meta_ui
