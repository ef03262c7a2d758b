#include <gtest/gtest.h>

#include "interfaces/info_pages.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/scaling/benefits.h"
#include "meta_ui/scaling/scaling_table.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using interfaces::InfoPage;
using interfaces::UiCanvasList;

class VipTest : public LobbyTest {
 protected:
  void StartAtRank(int rank) {
    shared::PublicProfile profile;
    profile.VipRankInfo = {rank, 350};
    Start(profile, {});
    Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User),
          shared::ToDocument(shared::PrivateProfile{.EcoScalingTiers = {{"VipScaling", rank - 1}}}));
  }
  std::size_t CountBelow(const char* container) { return scene.Find(container).GetChildren().size(); }
  shell::PaginationWidget& Pages() { return *scene.Find("PaginationWidget").Get<shell::PaginationWidget>(); }
};

TEST_F(VipTest, TheBenefitsOpenOnThePageOfThePlayersRank) {
  StartAtRank(5);
  const auto& view = Get<interfaces::UiCatalog>().VipInfoScreen;
  scene.GetUi().Open(view, UiCanvasList::Popups, interfaces::VipInfoScreenUiData{{}, InfoPage::Rewards});
  scene.Wait(0.5);
  scene.stage.SavePicture("vip_info_rewards");
  EXPECT_EQ(Pages().GetCurrentPage(), 1);
  EXPECT_EQ(CountBelow("HeaderContainer"), 3u);
  scene.Click("ButtonLeft");
  scene.Wait(0.1);
  EXPECT_EQ(Pages().GetCurrentPage(), 0);
  // The last of ten ranks has a page for itself.
  Pages().SelectPage(3);
  scene.Wait(0.1);
  EXPECT_EQ(CountBelow("HeaderContainer"), 1u);
  scene.stage.SavePicture("vip_info_last");
  scene.Click("PageTwoButton");
  scene.Wait(0.1);
  scene.stage.SavePicture("vip_info_how");
  EXPECT_TRUE(TextOf("NextRankValueText").ends_with("3.650")) << TextOf("NextRankValueText");
  EXPECT_THROW(scene.Find("EconomyScalingWidget"), base::Error);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
}

TEST_F(VipTest, WhoHasClimbedHigherThanTheRanksGoSeesTheLastOne) {
  StartAtRank(40);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().VipInfoScreen, UiCanvasList::Popups,
                     interfaces::VipInfoScreenUiData{{}, InfoPage::Rewards});
  scene.Wait(0.5);
  EXPECT_EQ(Pages().GetCurrentPage(), 3);
  EXPECT_EQ(CountBelow("HeaderContainer"), 1u);
}

TEST_F(VipTest, ANewRankShowsWhatItBrings) {
  StartAtRank(4);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().VipRankUpScreen, UiCanvasList::ForegroundScreens,
                     interfaces::VipRankUpScreenUiData{{}, 3, 4, false});
  scene.Wait(3);
  scene.stage.SavePicture("vip_rank_up");
  const auto items = scene.Find("BenefitContainer").GetAllInChildren<EcoScaleBenefitListItem>();
  ASSERT_EQ(items.size(), 3u);
  EXPECT_NE(items.front()->OldBonusText->GetText(), items.front()->NewBonusText->GetText());
  scene.Click("CloseButton");
  scene.Wait(0.5);
  EXPECT_THROW(scene.Find("VipRankUpScreen"), base::Error);
}

}  // namespace
}  // namespace meta_ui
