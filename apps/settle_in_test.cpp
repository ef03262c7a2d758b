#include <gtest/gtest.h>

#include "driven_app.h"
#include "engine/widgets/input_field.h"
#include "games/skat/skat_game.h"
#include "interfaces/player_profile.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/profile/edit_profile_popup.h"
#include "meta_ui/profile/edit_region_popup.h"

namespace {

// A player makes himself at home, and another one looks.
class SettleInTest : public testing::Test {
 protected:
  void Enter(const std::string& player) {
    app.Start(player);
    ASSERT_TRUE(app.EnterLobby());
  }
  void Click(const std::string& node) {
    ASSERT_TRUE(app.WaitFor(node)) << node;
    app.Wait(0.4);
    app.Click(node);
    app.Wait(0.4);
  }
  void OpenSettings() {
    Click("HamburgerButton");
    Click("SettingsButton");
    ASSERT_TRUE(app.WaitFor("MuteMusicChannelWidget"));
  }
  std::string TextOf(const std::string& node) { return app.Find(node).Get<engine::Text>()->GetText(); }
  std::string LabelOf(const std::string& row) {
    return app.Find(row).FindBelow("Label")->Get<engine::Text>()->GetText();
  }
  const shared::PublicProfile& Profile() { return *app.Get<interfaces::IPlayerProfileService>().MyPublicProfile(); }

  DrivenApp app{skat::SkatGame()};
};

TEST_F(SettleInTest, NameFaceAndRegionAreSeenByOthers) {
  Enter("anna");
  const std::string anna = app.Get<backend::IFirebaseService>().GetCurrentUserId();
  EXPECT_NE(Profile().Avatar, "Avatar_Default") << "newcomers have a face";
  Click("AvatarButton");
  Click("MyPlayer_EditProfileButton");
  Click("GenderFemaleTabButton");
  app.GetFinger().Tap(
      app.Find("AvatarList").GetAllInChildren<meta_ui::EditPlayerProfilePopupAvatarListItem>().at(6)->GetNode());
  app.Find("NameInput").Get<engine::InputField>()->SetText("Anna-Lena");
  Click("EditRegionButton");
  app.GetFinger().Tap(app.Find("RegionList").GetAllInChildren<meta_ui::EditRegionPopupListItem>().at(3)->GetNode());
  Click("SaveButton");
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("RegionList"); }));
  Click("SaveButton");
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("NameInput"); }));
  ASSERT_TRUE(app.RunUntil([&] { return TextOf("MyPlayer_PlayerNameText") == "Anna-Lena"; }));
  const shared::PublicProfile chosen = Profile();
  EXPECT_EQ(chosen.Avatar, "Avatar_Female_7");

  Enter("bert");
  app.Get<foundation::IUiSystem>().Open(app.Get<interfaces::UiCatalog>().PlayerProfilePopup,
                                        interfaces::UiCanvasList::Popups,
                                        interfaces::PlayerProfilePopupUiData{{}, anna, true});
  ASSERT_TRUE(app.WaitFor("OtherPlayer_PlayerNameText"));
  EXPECT_EQ(TextOf("OtherPlayer_PlayerNameText"), "Anna-Lena");
  EXPECT_EQ(app.Find("OtherPlayer_Avatar").FindBelow("RegionText")->Get<engine::Text>()->GetText(), chosen.Region);
}

TEST_F(SettleInTest, SettingsHoldOverARestart) {
  Enter("anna");
  const auto rows = {"MuteMusicChannelWidget", "VibrationToggleWidget", "BatterySaverToggleWidget",
                     "NotificationToggleWidget"};
  OpenSettings();
  EXPECT_EQ(TextOf("UserIdText").size(), 19u);
  std::vector<std::string> changed;
  for (const char* row : rows) {
    const std::string before = LabelOf(row);
    app.GetFinger().Tap(*app.Find(row).FindBelow("Button"));
    app.Wait(0.3);
    changed.push_back(LabelOf(row));
    EXPECT_NE(changed.back(), before) << row;
  }
  const auto saving = app.Get<interfaces::IUserPrefsService>().Save();
  ASSERT_TRUE(app.RunUntil([&] { return saving.IsDone(); }));

  Enter("anna");
  OpenSettings();
  auto expected = changed.begin();
  for (const char* row : rows) EXPECT_EQ(LabelOf(row), *expected++) << row;
}

TEST_F(SettleInTest, AReloadKeepsWhatWasJustSet) {
  Enter("anna");
  OpenSettings();
  const std::string before = LabelOf("BatterySaverToggleWidget");
  app.GetFinger().Tap(*app.Find("BatterySaverToggleWidget").FindBelow("Button"));
  app.Get<interfaces::IAppService>().ReloadApp();
  ASSERT_TRUE(app.RunUntil([this] { return !app.Sees("HomeScreen"); }));
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  app.Wait(1);
  OpenSettings();
  EXPECT_NE(LabelOf("BatterySaverToggleWidget"), before);
}

}  // namespace
