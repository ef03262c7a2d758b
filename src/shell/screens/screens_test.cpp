#include <utility>

#include "interfaces/input_block.h"
#include "shared/wire/troubles.h"
#include "shell/screens/overlays.h"
#include "shell/screens/popups.h"
#include "shell/screens/test_screens.h"

namespace shell {
namespace {

using interfaces::UiCanvasList;

class ScreensTest : public ShellScreensTest {
 protected:
  explicit ScreensTest(const std::string& storePage = "https://example.com/app") {
    gameConfig.StorePageLinkUrl = storePage;
    scene.container.Instance(gameConfig);
    Start();
  }
  interfaces::GameConfig gameConfig;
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

TEST_F(ScreensTest, ATapThatComesTwiceReachesNothingBehindTheCurtain) {
  int answers = 0;
  const AlertPopupUiData alert{{}, "Achtung", "Dieser Name ist nicht erlaubt.", [&] { ++answers; }};
  Open(catalog.AlertPopup, alert);
  const engine::Node& button = scene.Find("OkButton");
  const engine::Vec2 place = button.ToWorld(button.GetRect().Center());
  scene.finger.Tap(place);
  Open(catalog.FadeTransitionScreen, {}, UiCanvasList::Transitions);
  Open(catalog.AlertPopup, alert);
  scene.GetUi().Close(catalog.FadeTransitionScreen, UiCanvasList::Transitions);
  for (const int expected : {1, 1, 2}) {
    scene.Wait(0.4);
    scene.finger.Tap(place);
    EXPECT_EQ(answers, expected);
  }
}

TEST_F(ScreensTest, APopupGrowsWithItsTextUntilItScrolls) {
  const auto heightFor = [&](int sentences) {
    AlertPopupUiData alert;
    alert.HeaderText = "Achtung";
    for (int count = 0; count < sentences; ++count) alert.MessageText += "Dieser Name ist nicht erlaubt, leider. ";
    Open(catalog.AlertPopup, alert);
    return scene.Find("Panel").GetSize().y;
  };
  const float usual = heightFor(1);
  const float grown = heightFor(8);
  scene.stage.SavePicture("alert_long");
  const float most = heightFor(40);
  scene.stage.SavePicture("alert_scrolls");
  EXPECT_GT(grown, usual + 50);
  EXPECT_GE(most, grown);
  EXPECT_LE(most, 620);
  EXPECT_EQ(heightFor(1), usual);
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

TEST_F(ScreensTest, NobodyConfirmsWhatCantBeUndoneWithATapThatComesTwice) {
  int confirmations = 0;
  ConfirmPopupUiData question;
  question.ConfirmAction = [&] { ++confirmations; };
  Open(catalog.ConfirmPopup, question);
  const engine::Node& yes = scene.Find("ConfirmButton");
  const engine::Vec2 place = yes.ToWorld(yes.GetRect().Center());
  for (const bool isDangerous : {false, true}) {
    scene.GetUi().Close(catalog.ConfirmPopup, UiCanvasList::Popups);
    scene.Wait(0.5);
    question.IsDangerous = isDangerous;
    question.CostsMoney = !isDangerous;
    scene.finger.Tap(place);
    Open(catalog.ConfirmPopup, question);
    scene.Wait(0.5);
    scene.finger.Tap(place);
    EXPECT_EQ(confirmations, 0) << isDangerous;
    scene.Wait(1.5);
    scene.finger.Tap(place);
    EXPECT_EQ(std::exchange(confirmations, 0), 1) << isDangerous << ": meant, after a look at the question";
  }
}

TEST_F(ScreensTest, AnErrorReloadsOnce) {
  Open(catalog.ErrorReloadPopup,
       foundation::ErrorReloadPopupUiData{{}, shared::RequestErrorCode::ConnectionError, "x"});
  scene.stage.SavePicture("error");
  const auto header = [&] { return scene.Find("Panel").FindBelow("HeaderText")->Get<engine::Text>()->GetText(); };
  const std::string noConnection = header();
  // A failure that follows from this one doesn't replace it.
  Open(catalog.ErrorReloadPopup, foundation::ErrorReloadPopupUiData{{}, shared::RequestErrorCode::Failed, "y"});
  EXPECT_EQ(header(), noConnection);
  const std::string report = std::string("Response: FAILED; error text: '") + shared::DiskFull + "'";
  Open(catalog.ErrorReloadPopup, foundation::ErrorReloadPopupUiData{{}, shared::RequestErrorCode::Failed, report});
  EXPECT_NE(header(), noConnection) << "the player can do something about it";
  scene.Click("ReloadButton");
  scene.Click("ReloadButton");
  EXPECT_EQ(app.reloads, 1);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  Open(catalog.OutdatedClientPopup);
  EXPECT_EQ(tracker.steps, "OutdatedClientPopup\n");
  scene.stage.SavePicture("outdated");
  scene.Click("OkButton");
  EXPECT_EQ(app.storeVisits, 1);
}

class NoStorePageTest : public ScreensTest {
 protected:
  NoStorePageTest() : ScreensTest("") {}
};

TEST_F(NoStorePageTest, AnOutdatedAppOffersNoButtonThatLeadsNowhere) {
  Open(catalog.OutdatedClientPopup);
  scene.stage.SavePicture("outdated_without_store");
  EXPECT_THROW(scene.Find("OkButton"), base::Error);
}

TEST_F(ScreensTest, TheAppEndsOnlyWhenThePlayerSaysSo) {
  Open(catalog.QuitGamePopup, {}, UiCanvasList::ForegroundScreens);
  SavePictures("quit");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(0.5);
  EXPECT_FALSE(scene.GetUi().BackButtonPressed());
  Open(catalog.QuitGamePopup, {}, UiCanvasList::ForegroundScreens);
  scene.Click("CancelButton");
  scene.Wait(0.5);
  EXPECT_EQ(app.quits, 0);
  Open(catalog.QuitGamePopup, {}, UiCanvasList::ForegroundScreens);
  scene.Click("ConfirmButton");
  EXPECT_EQ(app.quits, 1);
}

// A block ends in its destructor, from which an exception would end the app.
TEST_F(ScreensTest, ABlockEndsEvenIfWhoeverHearsOfItFails) {
  struct : base::Owner {
  } listener;
  scene.GetUi().UiClosed.Subscribe(listener, [](const auto&, const auto&) { throw base::Error("broken"); });
  {
    const interfaces::InputBlock block{scene.GetUi(), catalog.InteractionBlockScreen};
    scene.Wait(0.1);
    EXPECT_TRUE(scene.GetUi().IsAnyOpen({&UiCanvasList::InteractionBlock}));
  }
  EXPECT_FALSE(scene.GetUi().IsAnyOpen({&UiCanvasList::InteractionBlock}));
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

TEST_F(ScreensTest, NoticesLeaveEachOtherRoom) {
  using Show = interfaces::BlimpMessages::Show;
  Open(catalog.BlimpScreen);
  for (const auto& [text, position] : {std::pair{"Clubs kommen bald!", Show::Position::Center},
                                       {"Das wartet ab Level 9 auf dich.", Show::Position::Center},
                                       {"Du bist leider noch zu jung.", Show::Position::Top},
                                       {"Dafür ist es jetzt zu spät.", Show::Position::Center},
                                       {"Bitte sag uns dein wahres Alter.", Show::Position::Top}}) {
    scene.GetBus().Publish(Show{{}, text, position});
    scene.Wait(0.4);
  }
  scene.stage.SavePicture("notices_at_once");
  std::vector<std::pair<float, float>> rows;
  for (const auto* notice : scene.stage.GetRoot().GetAllInChildren<BlimpTextView>()) {
    const auto corners = notice->GetNode().FindBelow("Plate")->GetWorldCorners();
    rows.emplace_back(corners[0].y, corners[1].y);
  }
  ASSERT_EQ(rows.size(), 5u);
  std::ranges::sort(rows);
  for (std::size_t row = 1; row < rows.size(); ++row) EXPECT_GT(rows[row].first, rows[row - 1].second);
}

}  // namespace
}  // namespace shell
