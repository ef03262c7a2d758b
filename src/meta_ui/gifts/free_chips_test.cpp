#include "meta_ui/gifts/free_chips.h"

#include <fstream>
#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/gifts/test_shop.h"
#include "meta_ui/widgets.h"
#include "shell/screens/popups.h"
#include "shell/widgets.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;
using shared::OfferSpotNames;

class FreeChipsTest : public testing::Test {
 protected:
  FreeChipsTest() {
    std::filesystem::create_directories(folder);
    const std::string tile = R"(<GenericButton id="CollectButton" box="0 0 100 100"><Image pointer="true"/>
        <Text id="StatusTexts1"/><Text id="ItemTextWidget" with="ItemTextWidget"/>
        <TimerServiceTextWidget id="TimerServiceTextWidget"><Text id="TimerText"/></TimerServiceTextWidget>
        <Node id="CollectableContainer"/><Node id="WaitingContainer"/><Node id="CoinsContainer"/><Node id="RewardSpawn"/>
      </GenericButton>)";
    std::ofstream{folder / "Tiles.xml"} << R"(<View presenter="PlainPresenter"><FreeChipsWidget>
      <FreeChipsTimerWidget id="FreeChipsTimerWidget">)" +
                                               tile + R"(</FreeChipsTimerWidget>
      <FreeChipsTimerWidget id="FreeChipsVideoTimerWidget">)" +
                                               tile + "</FreeChipsTimerWidget></FreeChipsWidget></View>";
    shell::AddShellWidgets(scene.widgets);
    AddMetaUiWidgets(scene.widgets);
    scene.widgets.Add<foundation::UiPresenter>("PlainPresenter");
    base::Container& container = scene.container;
    container.Instance<TestWorld, interfaces::ITimerService, interfaces::IOffersService,
                       interfaces::IAdMobIntegrationService, interfaces::IFlyingRewardsService>(world);
    container.Instance<backend::IFeatureFlagsService>(flags);
    container.Instance<interfaces::IShopService>(shop);
    container.Instance<interfaces::IEcoScalingService>(packs);
    container.Instance(catalog);
    container.Instance(serverClock);
    container.Instance<platform::ILocalPreferences>(preferences);
    container.Instance(languages);
    container.Single<shell::LocalizationService, interfaces::ILocalizationService>(
        engine::TestStage::AssetFolder() / "texts", interfaces::SystemLanguage::German);
    container.Single<shell::L10N>();
    scene.Start();
  }
  void Open() {
    scene.GetUi().Open(tiles, UiCanvasList::Screens);
    scene.Wait(0.1);
  }
  // Refreshes the tiles, and returns the name of the visible one.
  std::string Shown() {
    scene.GetBus().Publish(interfaces::OffersMessages::OffersUpdated{});
    for (const char* name : {"FreeChipsTimerWidget", "FreeChipsVideoTimerWidget"}) {
      if (scene.stage.GetRoot().FindBelow(name)->IsActive()) return name;
    }
    return "";
  }

  const std::filesystem::path folder = std::filesystem::path{testing::TempDir()} / "free_chips_test";
  const foundation::UiViewDefinition tiles{"Tiles"};
  foundation::TestScene scene{folder};
  base::ServerClock serverClock{scene.stage.GetClock()};
  platform::LocalPreferences preferences{folder / "preferences.json"};
  shell::LocalizationCatalog languages;
  interfaces::UiCatalog catalog;
  TestWorld world;
  SwitchedFlags flags;
  TestShop shop;
  TestPacks packs;
};

TEST_F(FreeChipsTest, AVideoIsOfferedOnlyWhileTheFreeChipsWait) {
  flags.on = {backend::BaseFeatureFlags::VideoAdsFreeChips};
  Open();
  EXPECT_EQ(Shown(), "");
  world.offers[OfferSpotNames::FreeChipsTimerBeforeVideo] = {{.PackageId = "free", .Priority = 1},
                                                             {.PackageId = "other", .Priority = 1}};
  world.offers[OfferSpotNames::FreeChipsTimerVideo] = {{.PackageId = "video"}};
  EXPECT_EQ(Shown(), "FreeChipsTimerWidget");
  world.running = {"free"};
  EXPECT_EQ(Shown(), "FreeChipsVideoTimerWidget");
  world.videosSeen = 5;
  EXPECT_EQ(Shown(), "FreeChipsTimerWidget");
  world.videosSeen = 0;
  world.hasVideo = false;
  EXPECT_EQ(Shown(), "FreeChipsTimerWidget");
}

TEST_F(FreeChipsTest, AFailedClaimCanBeTriedAgain) {
  world.offers[OfferSpotNames::FreeChipsTimer] = {{.PackageId = "low"}, {.PackageId = "free", .Priority = 1}};
  Open();
  scene.Click("CollectButton");
  scene.Click("CollectButton");
  EXPECT_EQ(shop.bought, std::vector<std::string>{"free free_chips_timer"});
  EXPECT_TRUE(world.isFlightQueued);
  EXPECT_EQ(Shown(), "FreeChipsTimerWidget");
  scene.Click("CollectButton");
  EXPECT_EQ(shop.bought.size(), 1u) << "news must not sell them twice";
  shop.sales.front().TrySetResult(ShopReceipt{});
  scene.Wait(0.1);
  EXPECT_FALSE(world.isFlightQueued);
  scene.Click("CollectButton");
  EXPECT_EQ(shop.bought.size(), 2u);
  world.running = {"free"};
  shop.sales.back().TrySetResult(ShopReceipt{.Success = true});
  EXPECT_EQ(Shown(), "FreeChipsTimerWidget");
  scene.Click("CollectButton");
  EXPECT_EQ(shop.bought.size(), 2u) << "there are no more yet";
}

}  // namespace
}  // namespace meta_ui
