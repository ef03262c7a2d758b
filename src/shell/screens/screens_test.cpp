#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/overlays.h"
#include "shell/screens/popups.h"
#include "shell/texts/localization.h"
#include "shell/widgets.h"

namespace shell {
namespace {

using interfaces::UiCanvasList;

class TestApp final : public interfaces::IAppService {
 public:
  void ReloadApp() override { ++reloads; }
  void SignOutAndReloadApp() override {}
  base::Task<> DeleteAccountAndReloadApp() override { return base::Task<>::Done(); }
  std::string GetAppVersion() const override { return "1.2.3"; }
  std::string GetFullAppVersion() const override { return "1.2.3"; }
  void MeasureBootTime() override {}
  float BootTime() const override { return 0; }
  float GetTimeSinceStartup() const override { return 0; }
  void InitWithUserPrefs() override {}
  bool BatterySaverEnabled() const override { return false; }
  void EnableBatterySaver(bool) override {}
  bool VibrationsEnabled() const override { return true; }
  void EnableVibrations(bool) override {}
  void OpenStorePage() override { ++storeVisits; }
  void RequestQuitGame() override {}
  void QuitGame() override {}
  int reloads = 0;
  int storeVisits = 0;
};

class ScreensTest : public testing::Test {
 protected:
  ScreensTest() {
    AddShellWidgets(scene.widgets);
    scene.container.Instance<platform::ILocalPreferences>(preferences);
    scene.container.Instance(languages);
    scene.container.Instance<interfaces::IAppService>(app);
    scene.container.Single<LocalizationService, interfaces::ILocalizationService>(
        engine::TestStage::AssetFolder() / "texts", interfaces::SystemLanguage::German);
    scene.container.Single<L10N>();
    scene.Start();
    const auto texts = scene.container.Get<interfaces::ILocalizationService>().Init();
    scene.WaitUntil([&] { return texts.IsDone(); });
  }
  void Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data = {}) {
    scene.GetUi().Open(view, UiCanvasList::Popups, std::move(data));
    scene.Wait(0.5);
  }

  foundation::TestScene scene;
  platform::LocalPreferences preferences{std::filesystem::path{testing::TempDir()} / "screens_test.json"};
  LocalizationCatalog languages;
  interfaces::UiCatalog catalog;
  TestApp app;
};

TEST_F(ScreensTest, AnAlertEndsWithItsButtonOrTheBackKey) {
  int answers = 0;
  const AlertPopupUiData alert{
      {}, "Achtung", "Dieser Name ist nicht erlaubt. Bitte wähle einen anderen mit 3 bis 15 Zeichen.", [&] {
        ++answers;
      }};
  Open(catalog.AlertPopup, alert);
  scene.stage.SavePicture("alert");
  scene.Click("OkButton");
  scene.Wait(0.5);
  EXPECT_EQ(answers, 1);
  Open(catalog.AlertPopup, alert);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  EXPECT_EQ(answers, 2);
}

TEST_F(ScreensTest, AQuestionTakesTheBackKeyOnlyWhenItMay) {
  std::string answer;
  ConfirmPopupUiData question{
      {}, "Tisch verlassen?", "Dein Spiel läuft noch.", [&] { answer = "yes"; }, [&] { answer = "no"; }};
  Open(catalog.ConfirmPopup, question);
  scene.stage.SavePicture("confirm");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  EXPECT_EQ(answer, "");
  scene.Click("ConfirmButton");
  EXPECT_EQ(answer, "yes");
  scene.Wait(0.5);
  question.CloseOnBackButton = true;
  Open(catalog.ConfirmPopup, question);
  scene.GetUi().BackButtonPressed();
  EXPECT_EQ(answer, "no");
}

TEST_F(ScreensTest, AnErrorReloadsOnce) {
  Open(catalog.ErrorReloadPopup,
       foundation::ErrorReloadPopupUiData{{}, shared::RequestErrorCode::ConnectionError, "x"});
  scene.stage.SavePicture("error");
  scene.Click("ReloadButton");
  scene.Click("ReloadButton");
  EXPECT_EQ(app.reloads, 1);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  Open(catalog.OutdatedClientPopup);
  scene.stage.SavePicture("outdated");
  scene.Click("OkButton");
  EXPECT_EQ(app.storeVisits, 1);
}

TEST_F(ScreensTest, TheSameNoticeShowsOnceAtATime) {
  using Show = interfaces::BlimpMessages::Show;
  Open(catalog.BlimpScreen);
  auto count = [&] { return scene.stage.GetRoot().GetAllInChildren<BlimpTextView>().size(); };
  for (int turn = 0; turn < 2; ++turn) scene.GetBus().Publish(Show{{}, "Clubs kommen bald!"});
  scene.GetBus().Publish(
      Show{{}, "Diesen Tisch kannst du ab Level 30 spielen. Bis dahin sind es noch 6 Level.", Show::Position::Top});
  scene.Wait(1);
  EXPECT_EQ(count(), 2u);
  scene.GetUi().Open(catalog.WaitForServerBlockScreen, UiCanvasList::InteractionBlock);
  scene.Wait(1);
  scene.stage.SavePicture("notices");
  scene.Wait(4);
  EXPECT_EQ(count(), 0u);
}

}  // namespace
}  // namespace shell
