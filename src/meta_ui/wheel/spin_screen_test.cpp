#include "meta_ui/wheel/spin_screen.h"

#include <gtest/gtest.h>

#include "backend/test_surroundings.h"
#include "foundation/test_scene.h"
#include "interfaces/test_sounds.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/gifts/test_shop.h"
#include "meta_ui/widgets.h"
#include "shell/test_player.h"
#include "shell/widgets.h"

namespace meta_ui {
namespace {

using interfaces::FlyingRewardsMessages;
using interfaces::SpinScreenUiData;
using interfaces::UiCanvasList;
using shared::OfferSpotNames;

class SeenBadges final : public interfaces::INotificationBadgeService {
 public:
  void RegisterNotification(const std::string&, bool) override {}
  void RegisterUserPrefsPersistedNotification(const std::string&, bool) override {}
  void UnRegisterNotification(const std::string&) override {}
  void MarkBadgeSeen(const std::string& id) override { seen.push_back(id); }
  void UpdateBadge(const std::string&, bool, int) override {}
  bool IsBadgeActive(const std::string&) const override { return false; }
  int GetBadgeCounter(const std::string&) const override { return 0; }
  const interfaces::NotificationBadge* GetNotificationBadge(const std::string&) const override { return nullptr; }
  std::vector<std::string> seen;
};

class NoInterstitials final : public interfaces::IOfferInterstitialService {
 public:
  base::Task<bool> CheckInterstitialsByTriggerPoint(std::string triggerPoint, int) override {
    asked.push_back(triggerPoint);
    return base::Task<bool>::FromResult(false);
  }
  void RefreshInterstitialHistory(History) override {}
  base::Task<> ShowInterstitial(shared::OfferInterstitial, shared::RunningOffer) override {
    return base::Task<>::Done();
  }
  std::vector<std::string> asked;
};

class SpinScreenTest : public testing::Test, public base::Owner {
 protected:
  SpinScreenTest() {
    shell::AddShellWidgets(scene.widgets);
    AddMetaUiWidgets(scene.widgets);
    base::Container& container = scene.container;
    const auto assets = engine::TestStage::AssetFolder();
    backend.Install(container);
    container.Single<backend::ConfigService>(shared::DesignFolder(assets / "design", shared::GameId::Skat));
    container.Instance<TestWorld, interfaces::ITimerService, interfaces::IOffersService,
                       interfaces::IAdMobIntegrationService, interfaces::IFlyingRewardsService>(world);
    container.Instance<backend::IFeatureFlagsService>(flags);
    container.Instance<interfaces::IShopService>(shop);
    container.Instance<interfaces::IEcoScalingService>(packs);
    container.Instance<interfaces::IPlayerProfileService>(player);
    container.Instance<interfaces::IOfferInterstitialService>(interstitials);
    container.Instance<interfaces::INotificationBadgeService>(badges);
    container.Instance<interfaces::IAudioService>(sounds);
    container.Instance<backend::ITracker>(tracker);
    container.Instance(audioCatalog);
    container.Instance<platform::ILocalPreferences>(preferences);
    container.Instance(languages);
    container.Single<shell::LocalizationService, interfaces::ILocalizationService>(assets / "texts",
                                                                                   interfaces::SystemLanguage::German);
    container.Single<shell::L10N>();
    world.offers[OfferSpotNames::DailySpin] = {{.PackageId = "daily"}};
    world.offers[OfferSpotNames::DailySpinDoubleVideo] = {{.PackageId = "double"}};
    for (const int amount : {10000, 2000, 1, 1500, 5000, 750, 5, 1000, 2500, 500}) {
      const char* id = amount == 1 ? "item_sticker_pack_2" : amount == 5 ? "item_hc" : "item_sc";
      packs.prizes["daily"].push_back({id, amount});
      packs.prizes["double"].push_back({id, amount * 2});
      packs.prizes["golden"].push_back({id, amount * 50});
    }
  }
  ~SpinScreenTest() override { EndWork(); }

  void Open(interfaces::UiCatalog::View interfaces::UiCatalog::* screen, const char* spot) {
    scene.Start();
    const auto texts = scene.container.Get<interfaces::ILocalizationService>().Init();
    scene.WaitUntil([&] { return texts.IsDone(); });
    scene.GetBus().Subscribe<FlyingRewardsMessages::ShowDefaultOnTargets>(
        *this, [this](const auto& message) { flown.push_back(message.Item); });
    scene.GetUi().Open(scene.container.Get<interfaces::UiCatalog>().*screen, UiCanvasList::Screens,
                       SpinScreenUiData{{}, "SpinWidget", spot});
    scene.Wait(1);
  }
  static ShopReceipt Won(int index, shared::Item item) {
    return {.Success = true, .DropTableIndexResult = index, .DropTablePayout = {std::move(item)}};
  }
  bool IsOpen(const char* name) {
    const engine::Node* view = scene.stage.GetRoot().FindBelow(name);
    return view && view->IsActiveInHierarchy();
  }
  // On phones of all widths.
  void SavePictures(const std::string& name) {
    for (const auto& [width, suffix] : {std::pair{2400, "_wide"}, std::pair{1440, "_narrow"}, std::pair{1920, ""}}) {
      scene.stage.GetScreen().Resize(width, 1080);
      scene.Wait(0.05);
      scene.stage.SavePicture(name + suffix);
    }
  }
  std::string TextOf(const char* name) { return scene.stage.GetRoot().FindBelow(name)->Get<engine::Text>()->GetText(); }

  foundation::TestScene scene;
  backend::ScriptedBackend backend{scene.stage.GetClock()};
  platform::LocalPreferences preferences{std::filesystem::path{testing::TempDir()} / "spin_screen_test.json"};
  shell::LocalizationCatalog languages;

  interfaces::AudioCatalog audioCatalog;
  TestWorld world;
  SwitchedFlags flags;
  TestShop shop;
  TestPacks packs;
  shell::PlainPlayer player;
  NoInterstitials interstitials;
  SeenBadges badges;
  interfaces::NotedSounds sounds;
  backend::NotedSteps tracker;
  std::vector<shared::Item> flown;
};

TEST_F(SpinScreenTest, TheDailyWheelStopsAtThePrizeAndLeadsToTheGoldenOne) {
  Open(&interfaces::UiCatalog::FreeSpinScreen, OfferSpotNames::DailySpin);
  scene.stage.SavePicture("spin_daily");
  scene.Click("SpinWheelButton");
  scene.Click("SpinWheelButton");
  EXPECT_EQ(shop.bought, std::vector<std::string>{"daily daily_spin"});
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  shop.sales.front().TrySetResult(Won(4, {"item_sc", 5750}));
  scene.Wait(1);
  scene.stage.SavePicture("spin_daily_turning");
  EXPECT_TRUE(IsOpen("FreeSpinScreen"));
  scene.Wait(5.2);
  const float angle = scene.Find("Wheel").GetWorldRotation();
  EXPECT_NEAR(std::remainder(angle + 4 * RewardWheelView::FieldAngle, 360), 0, 14.1f);
  EXPECT_NEAR(sounds.played["BonusWheelSpin"], 24, 1);
  scene.Wait(2);
  scene.stage.SavePicture("spin_daily_field");
  ASSERT_TRUE(scene.WaitUntil([this] { return TextOf("TotalValueText") == "5.750"; }));
  scene.Wait(4);
  SavePictures("spin_daily_won");
  EXPECT_EQ(flown, (std::vector<shared::Item>{{"item_sc", 5750}}));
  world.offers[OfferSpotNames::GoldenSpin] = {{.PackageId = "golden"}};
  scene.Click("TapToContinueButton");
  scene.Wait(1);
  EXPECT_FALSE(IsOpen("FreeSpinScreen"));
  EXPECT_TRUE(IsOpen("GoldenSpinScreen"));
  EXPECT_TRUE(badges.seen.empty()) << "only who comes from the lobby has seen its badge";
  scene.stage.SavePicture("spin_golden");
}

// Each spin shows the same view again.
TEST_F(SpinScreenTest, ABonusStandsOnlyBesidePrizesThatHaveOne) {
  world.offers[OfferSpotNames::GoldenSpin] = {{.PackageId = "golden"}};
  packs.rule = {.EcoScalingGroupId = shared::EcoScalingIds::VipScalingGroupId};
  packs.factor = 1.5f;
  Open(&interfaces::UiCatalog::GoldenSpinScreen, OfferSpotNames::GoldenSpin);
  for (const auto& [field, prize, hasBonus] : {std::tuple{0, shared::Item{"item_sc", 750000}, true},
                                               {6, {"item_hc", 250}, false},
                                               {2, {"item_sticker_pack_2", 50}, false},
                                               {0, {"item_sc", 750000}, true}}) {
    scene.Click("SpinWheelButton");
    shop.sales.back().TrySetResult(Won(field, prize));
    ASSERT_TRUE(scene.WaitUntil([this] { return scene.Sees("TapToContinueButton"); }, 20));
    EXPECT_EQ(scene.Sees("BonusContainer"), hasBonus) << prize.Id;
    scene.stage.SavePicture("spin_bonus_" + prize.Id);
    scene.Click("TapToContinueButton");
    scene.Wait(1);
  }
}

TEST_F(SpinScreenTest, AfterAFailureThePlayerCanTryAgainOrGo) {
  Open(&interfaces::UiCatalog::FreeSpinScreen, OfferSpotNames::DailySpin);
  scene.Click("SpinWheelButton");
  shop.sales.front().TrySetResult(ShopReceipt{.Canceled = true});
  scene.Wait(0.5);
  EXPECT_TRUE(IsOpen("AlertPopup"));
  scene.Click("OkButton");
  scene.Wait(0.5);
  scene.Click("SpinWheelButton");
  EXPECT_EQ(shop.bought.size(), 2u);
  // Paid out, but nothing that the wheel could show.
  shop.sales.back().TrySetResult(ShopReceipt{.Success = true, .CreditedItems = {{"item_hc", 1}}});
  scene.Wait(0.5);
  EXPECT_EQ(flown, (std::vector<shared::Item>{{"item_hc", 1}}));
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(1);
  EXPECT_FALSE(IsOpen("FreeSpinScreen"));
}

TEST_F(SpinScreenTest, GoesWhenItsOfferIsWithdrawn) {
  Open(&interfaces::UiCatalog::FreeSpinScreen, OfferSpotNames::DailySpin);
  world.offers.clear();
  scene.GetBus().Publish(interfaces::OffersMessages::OffersUpdated{});
  scene.Wait(1);
  EXPECT_FALSE(IsOpen("FreeSpinScreen"));
}

TEST_F(SpinScreenTest, AWheelWithoutAPriceCanBeTriedAllTheSame) {
  world.offers[OfferSpotNames::GoldenSpin] = {{.PackageId = "golden"}};
  packs.definitions["golden"] = {.Id = "golden", .DebitRealMoneyPack = "golden_t3"};
  shop.isStoreGone = true;
  Open(&interfaces::UiCatalog::GoldenSpinScreen, OfferSpotNames::GoldenSpin);
  EXPECT_EQ(TextOf("SpinWheelButtonText"), "Fehler");
  scene.Click("SpinWheelButton");
  EXPECT_EQ(shop.bought, std::vector<std::string>{"golden golden_spin"});
}

TEST_F(SpinScreenTest, OnlyAVideoThatWasSeenDoublesTheWheel) {
  flags.on = {backend::BaseFeatureFlags::VideoAdsDailyWheel};
  Open(&interfaces::UiCatalog::FreeSpinScreen, OfferSpotNames::DailySpin);
  SavePictures("spin_daily_video");
  scene.Click("DoubleRewardsButton");
  shop.sales.front().TrySetResult(ShopReceipt{.Canceled = true});
  scene.Wait(0.5);
  scene.Click("OkButton");
  scene.Wait(0.5);
  scene.Click("DoubleRewardsButton");
  EXPECT_EQ(shop.bought, (std::vector<std::string>{"double daily_spin", "double daily_spin"}));
  shop.sales.back().TrySetResult(Won(0, {"item_sc", 20000}));
  scene.Wait(1.15);
  EXPECT_EQ(TextOf("AmountText"), "20.000") << "each field has counted to its double";
  ASSERT_TRUE(scene.WaitUntil([this] { return TextOf("TotalValueText") == "20.000"; }, 20));
  EXPECT_EQ(interstitials.asked.size(), 0u);
  scene.Wait(4);
  scene.Click("TapToContinueButton");
  scene.Wait(0.5);
  EXPECT_EQ(interstitials.asked, std::vector<std::string>{"PostDailyBonus"});
}

TEST_F(SpinScreenTest, TheOddsAreSortedAndWrittenInTheLanguageOfThePlayer) {
  world.offers[OfferSpotNames::DailySpin] = {{.PackageId = "pack_free_daily_spin"}};
  Open(&interfaces::UiCatalog::FreeSpinScreen, OfferSpotNames::DailySpin);
  scene.Click("ShowOddsButton");
  scene.Wait(0.7);
  scene.stage.SavePicture("spin_odds");
  EXPECT_EQ(scene.Find("Items1").FindBelow("ChanceText")->Get<engine::Text>()->GetText(), "20 %");
  EXPECT_EQ(scene.Find("Items10").FindBelow("ChanceText")->Get<engine::Text>()->GetText(), "1 %");
}

TEST(RewardWheelTest, TheDialTicksOnceForEachFieldThatPasses) {
  struct Case {
    int winner;
    float range, distance;
    int loops;
  };
  for (const auto& [winner, range, distance, loops] : {Case{0, 0, 720, 20}, Case{9, 0.39f, 1058.04f, 29},
                                                       Case{9, -0.39f, 1029.96f, 29}, Case{0, -0.39f, 705.96f, 20}}) {
    EXPECT_NEAR(RewardWheelView::GetRotationDistance(winner, range), distance, 0.01f);
    EXPECT_EQ(RewardWheelView::GetDialLoops(distance), loops);
  }
}

}  // namespace
}  // namespace meta_ui
