#include "meta_ui/gifts/welcome_gift_popup.h"

#include <gtest/gtest.h>

#include "backend/test_surroundings.h"
#include "foundation/test_scene.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/gifts/test_shop.h"
#include "meta_ui/widgets.h"
#include "shell/widgets.h"

namespace meta_ui {
namespace {

using interfaces::FlyingRewardsMessages;
using interfaces::UiCanvasList;

class WelcomeGiftTest : public testing::Test, public base::Owner {
 protected:
  WelcomeGiftTest() {
    shell::AddShellWidgets(scene.widgets);
    AddMetaUiWidgets(scene.widgets);
    base::Container& container = scene.container;
    container.Instance<platform::ILocalPreferences>(preferences);
    container.Instance(languages);
    container.Instance(catalog);
    container.Single<shell::LocalizationService, interfaces::ILocalizationService>(
        engine::TestStage::AssetFolder() / "texts", interfaces::SystemLanguage::German);
    container.Single<shell::L10N>();
    container.Instance<interfaces::IShopService>(shop);
    container.Instance<interfaces::IEcoScalingService>(packs);
    container.Instance<interfaces::ITablesService>(tables);
    container.Instance<backend::ITracker>(tracker);
  }
  ~WelcomeGiftTest() override { EndWork(); }
  void Start() {
    scene.Start();
    const auto texts = scene.container.Get<interfaces::ILocalizationService>().Init();
    scene.WaitUntil([&] { return texts.IsDone(); });
    scene.GetBus().Subscribe<FlyingRewardsMessages::ShowDefaultOnTargets>(
        *this, [this](const auto& message) { flown.push_back(message.Item.Id); });
  }
  void OpenGift() {
    scene.GetUi().Open(catalog.WelcomeGiftPopup, UiCanvasList::Popups,
                       interfaces::WelcomeGiftPopupUiData{{}, "pack_welcome_gift", [this] { ++completions; }});
    scene.Wait(1.5);
  }
  bool IsGiftOpen() {
    const engine::Node* gift = scene.stage.GetRoot().FindBelow("WelcomeGiftPopup");
    return gift && gift->IsActiveInHierarchy();
  }

  foundation::TestScene scene;
  platform::LocalPreferences preferences{std::filesystem::path{testing::TempDir()} / "welcome_gift_test.json"};
  shell::LocalizationCatalog languages;
  interfaces::UiCatalog catalog;
  TestShop shop;
  TestPacks packs;
  NoTickets tables;
  backend::NotedSteps tracker;
  std::vector<std::string> flown;
  int completions = 0;
};

TEST_F(WelcomeGiftTest, TheGiftFliesPieceByPieceAndThenLetsThePlayerGo) {
  Start();
  OpenGift();
  scene.stage.SavePicture("welcome_gift");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Click("CollectButton");
  scene.Click("CollectButton");
  EXPECT_EQ(shop.bought, std::vector<std::string>{"pack_welcome_gift Onboarding"});
  shop.sales.front().TrySetResult(ShopReceipt{.Success = true});
  scene.Wait(1.5);
  EXPECT_EQ(flown, (std::vector<std::string>{"item_sc", "item_hc"}));
  scene.Wait(3);
  EXPECT_TRUE(IsGiftOpen());
  EXPECT_EQ(completions, 0);
  scene.Wait(1);
  EXPECT_FALSE(IsGiftOpen());
  EXPECT_EQ(completions, 1);
  EXPECT_EQ(tracker.steps, "welcome_gift_start\nwelcome_gift_collected\n");
}

TEST_F(WelcomeGiftTest, AGiftThatCantBeHadLocksNobodyIn) {
  Start();
  OpenGift();
  scene.Click("CollectButton");
  shop.sales.front().TrySetResult(ShopReceipt{});
  scene.Wait(0.5);
  EXPECT_FALSE(IsGiftOpen());
  EXPECT_EQ(completions, 1);
  EXPECT_TRUE(flown.empty());
}

}  // namespace
}  // namespace meta_ui
