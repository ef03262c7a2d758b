#include <gtest/gtest.h>

#include "engine/widgets/button.h"
#include "games/test_lobby.h"
#include "interfaces/sign_in_views.h"

namespace games {
namespace {

class AccountLinkingTest : public LobbyTest {};

TEST_F(AccountLinkingTest, ThePlayerKeepsOneOfTwoAccounts) {
  Start({}, {});
  std::string kept;
  interfaces::AccountLinkingPopupUiData data;
  data.CurrentAccountData = {
      {.PlayerName = "Gast_6354", .Level = 2, .JoinDate = base::FromUnixMilliseconds(1'785'628'800'000)},
      {{"item_sc", 4200}},
      [&] { kept += "current "; }};
  data.OtherAccountData = {{.PlayerName = "Annika",
                            .Level = 24,
                            .VipRankInfo = {3, 350},
                            .JoinDate = base::FromUnixMilliseconds(1'710'201'600'000),
                            .Avatar = "Avatar_Female_1",
                            .LeagueDivision = {{"Permanent", 2}}},
                           {{"item_hc", 7}, {"item_sc", 128450}},
                           [&] { kept += "other "; }};
  const auto open = [&] {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().AccountLikingPopup, interfaces::UiCanvasList::Popups, data);
    scene.Wait(0.5);
  };
  const auto read = [&](const char* tile, const char* text) {
    return scene.Find(tile).FindBelow(text)->Get<engine::Text>()->GetText();
  };
  open();
  scene.stage.SavePicture("account_linking");
  EXPECT_EQ(read("OtherAccountTile", "CurrentAccountJoinedDateText"), "Dabei seit 12.03.2024");
  EXPECT_EQ(read("CurrentAccountTile", "CurrentAccountChipsBalanceText"), "4.200");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Click("CloseButton");
  scene.Wait(0.5);
  EXPECT_EQ(kept, "");
  open();
  scene.Find("OtherAccountTile").FindBelow("CurrentAccountButton")->Get<engine::Button>()->Click();
  EXPECT_EQ(kept, "other ");
}

}  // namespace
}  // namespace games
