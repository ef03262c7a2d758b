#include <gtest/gtest.h>

#include "interfaces/flying_rewards.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/home/table_selection.h"
#include "meta_ui/onboarding/lobby_popups.h"
#include "meta_ui/rewards/flying_reward_targets.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;

class HomeScreenTest : public LobbyTest {
 protected:
  HomeScreenTest() {
    profile.Avatar = "Avatar_Female_1";
    profile.Xp = 120;
    profile.VipRankInfo = {3, 350};
  }
  void Open(int level, std::vector<shared::Item> items) {
    profile.Level = level;
    Start(profile, std::move(items));
    const auto& catalog = Get<interfaces::UiCatalog>();
    scene.GetUi().Open(catalog.HomeScreen, UiCanvasList::Screens);
    scene.GetUi().Open(catalog.FlyingRewardsScreen, UiCanvasList::Rewards);
    scene.GetUi().Open(catalog.BlimpScreen, UiCanvasList::Blimps);
    scene.Wait(1);
  }
  std::string Chips() {
    return scene.Find("SoftCurrencyInventoryItemWidget").FindBelow("AmountText")->Get<engine::Text>()->GetText();
  }
  engine::PagedScroll& Pages() { return *scene.Find("Pages").Get<engine::PagedScroll>(); }
  void PressTable(int place) {
    auto items = Pages().GetNode().GetAllInChildren<HomeScreenTableItemView>();
    scene.finger.Tap(items.at(static_cast<std::size_t>(place))->GetNode());
    scene.Wait(0.1);
  }

  shared::PublicProfile profile;
};

TEST_F(HomeScreenTest, OpensOnThePageOfTheHighestTable) {
  Open(14, {{"item_sc", 128450}, {"item_tt_FixedEntry_table_2", 1}});
  EXPECT_EQ(Pages().GetCurrentPage(), 1);
  scene.stage.SavePicture("home_locked");
  Pages().ShowPage(0);
  scene.Wait(1);
  scene.stage.SavePicture("home");
  EXPECT_EQ(TextOf("LevelText"), "Level 14");
}

TEST_F(HomeScreenTest, FirstStepsAskAndExplain) {
  Open(1, {{"item_sc", 1000}});
  const auto& catalog = Get<interfaces::UiCatalog>();
  std::string skill;
  SkillSelectionPopupUiData question;
  question.SelectedSkillAction = [&](const std::string& id) { skill = id; };
  scene.GetUi().Open(catalog.SkillSelectionPopup, UiCanvasList::Popups, question);
  scene.Wait(0.5);
  scene.stage.SavePicture("skill");
  scene.Click("NoExperienceButton");
  EXPECT_EQ(skill, "NoExperience");
  scene.Wait(0.5);

  bool isDone = false;
  scene.GetUi().Open(catalog.TableUnlockOnboardingPopup, UiCanvasList::Popups,
                     interfaces::UnlockOnboardingPopupUiData{{}, [&] { isDone = true; }});
  scene.Wait(0.5);
  scene.stage.SavePicture("first_table");
  scene.Click("ContinueButton");
  EXPECT_TRUE(isDone);
  scene.Wait(0.5);

  scene.GetUi().Open(catalog.TableSelectionInfoPopup, UiCanvasList::Popups,
                     TableSelectionInfoPopupUiData{{}, "CentSkat"});
  scene.Wait(0.5);
  scene.stage.SavePicture("table_info");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
}

TEST_F(HomeScreenTest, LevelAndFeeDecideWhoSitsDown) {
  Open(1, {{"item_sc", 500}});
  PressTable(1);
  EXPECT_TRUE(matches.event.tickets.empty()) << "the table opens at level 5";
  scene.stage.SavePicture("home_level");
  profile.Level = 5;
  SetProfile(profile);
  scene.Wait(0.4);
  scene.stage.SavePicture("home_unlock");
  const auto shown = Pages().GetNode().GetAllInChildren<HomeScreenTableItemView>();
  EXPECT_FALSE(shown.at(1)->GetNode().FindBelow("LockedContainer")->IsActiveInHierarchy());
  scene.Wait(3);
  PressTable(1);
  EXPECT_TRUE(matches.event.tickets.empty()) << "it costs 1,000";
  scene.Wait(0.5);
  scene.stage.SavePicture("home_fee");
  scene.Click("CloseButton");
  scene.Wait(1);
  SetInventory({{"item_sc", 500}, {"item_tt_FixedEntry_table_2", 1}});
  EXPECT_TRUE(shown.at(1)->GetNode().FindBelow("Ticket")->IsActiveInHierarchy());
  PressTable(1);
  EXPECT_EQ(matches.event.tickets.size(), 1u) << "a ticket makes it free";
}

TEST_F(HomeScreenTest, OpensWhateverTablesTheBackendHas) {
  Open(1, {{"item_sc", 1000}});
  const auto countShown = [this](const std::string& tableGroups) {
    SetTableGroups(tableGroups);
    const auto& home = Get<interfaces::UiCatalog>().HomeScreen;
    scene.GetUi().Close(home, UiCanvasList::Screens);
    scene.Wait(1);
    scene.GetUi().Open(home, UiCanvasList::Screens);
    scene.Wait(1);
    return Pages().GetNode().GetAllInChildren<HomeScreenTableItemView>().size();
  };
  EXPECT_EQ(countShown(R"([{"TableGroupId":"FixedEntryTurnierSkat","Tables":[{"TableId":"table_1","TableTier":99},
                          {"TableId":"table_99","TableTier":1},{"TableId":"table_2","TableTier":1}]}])"),
            2u)
      << "a newer app can show all three";
  for (const auto* table : Pages().GetNode().GetAllInChildren<HomeScreenTableItemView>())
    EXPECT_EQ(table->GetNode().FindBelow("TableNameText")->Get<engine::Text>()->GetText(), "Gartentisch");
  EXPECT_EQ(countShown("[]"), 0u);
}

TEST_F(HomeScreenTest, AChipRewardFliesInBeforeItIsCounted) {
  Open(3, {{"item_sc", 1000}});
  Get<interfaces::IFlyingRewardsService>().QueueFeedback(shared::Item{"item_sc", 0}, engine::Vec2{0, 0},
                                                         interfaces::FlyingRewardsStyle::MultiplePlenty);
  SetInventory({{"item_sc", 3000}});
  scene.Wait(1.3);
  scene.stage.SavePicture("home_flight");
  EXPECT_EQ(Chips(), "1.000");
  SetInventory({{"item_sc", 2500}});
  scene.Wait(1.2);
  EXPECT_EQ(Chips(), "2.500");
}

// As after a letter with two kinds of sticker packs, and soon another letter.
TEST_F(HomeScreenTest, RewardsThatLandTogetherLeaveTheirSignAsItWas) {
  Open(3, {{"item_sc", 1000}});
  const auto letFly = [&](const char* pack) {
    scene.GetBus().Publish(
        interfaces::FlyingRewardsMessages::ShowDefaultOnTargets{{}, {pack, 1}, &scene.stage.GetRoot()});
  };
  letFly("item_sticker_pack_1");
  letFly("item_sticker_pack_2");
  scene.Wait(1.5);
  letFly("item_sticker_pack_1");
  scene.Wait(2.2);
  const auto* target = scene.Find("FlyingRewardTargets").Get<FlyingRewardTargets>()->GetTarget("item_sticker_pack_1");
  EXPECT_EQ(target->GetTargetTransform().GetScale().x, 1);
  EXPECT_TRUE(target->GetNode().IsActive()) << "the last one has just landed";
}

TEST_F(HomeScreenTest, ChipsThatFlyOutOfAPopupAreCountedOnce) {
  Open(3, {{"item_sc", 1000}});
  SetInventory({{"item_sc", 3000}});
  scene.Wait(0.1);
  scene.GetBus().Publish(
      interfaces::FlyingRewardsMessages::ShowDefaultOnTargets{{}, {"item_sc", 2000}, &scene.stage.GetRoot()});
  scene.Wait(1.3);
  EXPECT_EQ(Chips(), "1.000") << "they are still on their way";
  scene.Wait(1.2);
  EXPECT_EQ(Chips(), "3.000");
}

}  // namespace
}  // namespace meta_ui
