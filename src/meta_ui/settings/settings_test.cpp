#include <gtest/gtest.h>

#include "interfaces/card_sprites.h"
#include "interfaces/support.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;

class SettingsTest : public LobbyTest {
 protected:
  void Open(const foundation::UiViewDefinition& view) {
    scene.GetUi().Open(view, UiCanvasList::Popups);
    scene.Wait(0.5);
  }
  const interfaces::UiCatalog& Catalog() { return Get<interfaces::UiCatalog>(); }
  std::string LabelOf(const std::string& row) {
    return scene.Find(row).FindBelow("Label")->Get<engine::Text>()->GetText();
  }
  void Press(const std::string& row) {
    scene.finger.Tap(*scene.Find(row).FindBelow("Button"));
    scene.Wait(0.3);
  }
};

TEST_F(SettingsTest, TheMenuLeadsToTheSettingsAndCloses) {
  Start({}, {});
  Open(Catalog().HomeScreen);
  Open(Catalog().HamburgerMenu);
  scene.stage.SavePicture("menu");
  EXPECT_FALSE(Sees("RulesButton")) << "Skat has no such popup";
  scene.Click("SettingsButton");
  scene.Wait(0.5);
  EXPECT_FALSE(Sees("FaqButton"));
  EXPECT_TRUE(Sees("DeleteAccountButton"));
}

TEST_F(SettingsTest, EachRowChangesItsSettingAtOnce) {
  Start({}, {});
  Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User),
        shared::ToDocument(shared::PrivateProfile{.PlatformUserId = "K7QX-2M9F-RT40-8VWB"}));
  auto& cards = Get<interfaces::ICardSpritesService>();
  cards.InitWithUserPrefs();
  cards.SetCurrentValues("Classic", "", interfaces::DeckColorType::FourColors);
  Open(Catalog().SettingsPopup);
  scene.stage.SavePicture("settings");
  EXPECT_EQ(TextOf("UserIdText"), "K7QX-2M9F-RT40-8VWB");
  EXPECT_FALSE(Sees("AdConsentButton")) << "there are no videos";

  Press("NotificationToggleWidget");
  EXPECT_FALSE(Get<interfaces::IUserPrefsService>().Local()->GetBool("NotificationsEnabled", true));
  EXPECT_NE(LabelOf("NotificationToggleWidget").find("Aus"), std::string::npos);
  Press("CardSuitColorsToggleWidget");
  EXPECT_EQ(cards.CurrentDeckColorType(), interfaces::DeckColorType::TwoColors);
  EXPECT_TRUE(scene.WaitUntil([&] { return backend.blocker.count == 0; })) << "the cards are there";
  scene.stage.SavePicture("settings_changed");
  ASSERT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(0.5);
  Open(Catalog().SettingsPopup);
  EXPECT_NE(LabelOf("NotificationToggleWidget").find("Aus"), std::string::npos);
}

// Even without the buttons that this build hides, no column may be half empty.
TEST_F(SettingsTest, TheColumnsEndAtTheSameHeight) {
  Start({}, {});
  auto& build = Get<interfaces::BuildTimeSettings>();
  build.GooglePlayServicesEnabled = build.SignInWithAppleEnabled = false;
  Get<backend::FacebookIntegrationSettings>().AppId = "";
  Get<interfaces::OperatorPages>() = {};
  for (const char* picture : {"settings_short", "settings_short_again"}) {
    Open(Catalog().SettingsPopup);
    scene.stage.SavePicture(picture);
    const float first = scene.Find("SettingRows").GetChildren().back()->GetPosition().y;
    const float second = scene.Find("DeleteAccountButton").GetPosition().y;
    EXPECT_LT(std::abs(first - second), 110) << "they differ by a row at most";
    EXPECT_GT(std::min(first, second), scene.Find("VersionText").GetPosition().y + 60);
    ASSERT_TRUE(scene.GetUi().BackButtonPressed());
    scene.Wait(0.5);
  }
}

TEST_F(SettingsTest, AnAccountIsOnlyDeletedAfterAQuestion) {
  Start({}, {});
  Open(Catalog().SettingsPopup);
  const auto centerOf = [](const engine::Node& node) { return node.ToWorld(node.GetRect().Center()); };
  const engine::Vec2 asked = centerOf(scene.Find("DeleteAccountButton"));
  scene.finger.Tap(asked);
  scene.Wait(0.5);
  scene.stage.SavePicture("settings_delete");
  scene.finger.Tap(asked);
  EXPECT_EQ(app.deletions, 0) << "he taps twice, however slowly";
  scene.GetUi().BackButtonPressed();
  scene.Wait(0.5);
  EXPECT_EQ(app.deletions, 0);
  scene.Click("DeleteAccountButton");
  scene.Wait(0.5);
  scene.Click("ConfirmButton");
  EXPECT_EQ(app.deletions, 1);
}

}  // namespace
}  // namespace meta_ui
